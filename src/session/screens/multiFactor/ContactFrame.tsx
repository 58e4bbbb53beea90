import type { PropsWithChildren } from 'react'

import { Body, Busy, Button, Dialog, H2, H3, LabeledInput, TextLink } from '@/components'
import { useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { useTheme } from '@/theme'

import { StepFrame } from '../parts/StepFrame'
import type { useContact } from './useContact'

interface ContactFrameProps {
  contact: ReturnType<typeof useContact>
  /** What the server has, as people are to read it. */
  shown: string
  confirmText: string
  /** Of the input for another contact. */
  label: string
  onUpdate: () => void
}

/** Asks whether the contact that the server has is the right one, or for another, which is typed in the children. */
export const ContactFrame = ({
  contact: { cancelUpdate, confirm, error, giveUp, isBusy, isUpdating, notice, screen, startUpdate, typed },
  shown,
  confirmText,
  label,
  onUpdate,
  children,
}: PropsWithChildren<ContactFrameProps>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()

  const confirming = (
    <>
      <Button disabled={isBusy} onPress={confirm}>
        {confirmText}
      </Button>
      <Button type="secondary" onPress={() => navigation.navigate('MFASelection')}>
        {t(`screens.${screen}.authenticate-another-way`)}
      </Button>
    </>
  )
  const updating = (
    <>
      <Button disabled={isBusy || !typed || error !== ''} onPress={onUpdate}>
        {t(`screens.${screen}.update`)}
      </Button>
      <Button type="text" onPress={cancelUpdate}>
        {t(`screens.${screen}.cancel`)}
      </Button>
    </>
  )

  return (
    <StepFrame
      description={isUpdating ? t(`screens.${screen}.update-description`) : undefined}
      foot={isUpdating ? updating : confirming}
      notice={notice}
      showBackButton
      title={t(isUpdating ? `screens.${screen}.update-title` : `screens.${screen}.confirm-title`)}
    >
      {isBusy ? (
        <Busy text={t('screens.form.loading')} onGiveUp={giveUp} />
      ) : isUpdating ? (
        <LabeledInput error={error} label={label}>
          {children}
        </LabeledInput>
      ) : (
        <>
          <H2>{t(`screens.${screen}.confirm-subtitle`)}</H2>
          <Dialog style={applyStyle('mt-2 mb-6')}>{t(`screens.${screen}.confirm-description`)}</Dialog>
          <H3>{shown}</H3>
          <Body style={applyStyle('mt-1')}>
            <TextLink onPress={startUpdate}>{t(`screens.${screen}.update`)}</TextLink>
          </Body>
        </>
      )}
    </StepFrame>
  )
}
