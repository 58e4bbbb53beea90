import { reaction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useRef } from 'react'
import { View } from 'react-native'

import { isRefusal, isSessionEnd } from '@/api'
import {
  Body,
  BottomSheet,
  type BottomSheetModal,
  BusySpinner,
  Divider,
  H4,
  Icon,
  ListItem,
  Modal,
  WayBack,
} from '@/components'
import { useTranslation } from '@/i18n'
import { unreachable, useOffline } from '@/offline'
import { dialogs } from '@/platform/dialogs'
import { useTheme } from '@/theme'

import type { ReadyForm } from '../../open/ReadyForm'
import type { Saving } from '../../open/saving/Saving'
import { uploadingText } from '../inputs/files/uploadingText'
import { useFailureNotice } from './failures'
import { useFormTranslator } from './FormRendererProvider'
import { useAfterSave } from './useAfterSave'
import { useSaveLabel } from './useSaveLabel'
import { useSaveOutcome } from './useSaveOutcome'
import { useSaveQuestion } from './useSaveQuestion'

interface SaveProgressProps {
  ready: ReadyForm
  saving: Saving
}

/** All that a save shows over the form, whichever control has started it, and where it leads. */
export const SaveProgress = ({ ready, saving }: SaveProgressProps) => {
  const { t } = useTranslation()
  const translate = useFormTranslator()
  const offline = useOffline()
  const leave = useAfterSave(ready)
  const tellFailure = useFailureNotice()
  const ask = useSaveQuestion({ ready, saving })
  useSaveOutcome(saving, (outcome) => {
    switch (outcome.name) {
      case 'saved':
        // Whoever changes a profile stays with it, unless a report led there.
        if (ready.viewModel.isProfileForm && outcome.option !== 'saveAndGoBackTo') return undefined
        return leave(outcome.option)
      case 'failed':
        return tellFailure(
          outcome.error,
          t(`screens.form.save-failed.${mayBeStored(ready, outcome.error) ? 'unproven' : 'title'}`),
          t('screens.form.save-failed.kept'),
        )
      case 'locked':
        return dialogs.alert(t('screens.form.entry-is-locked'), t('screens.form.locked-meanwhile'))
      case 'ruledOut': {
        const names = outcome.fields.map(({ translationKeys }) => translate(translationKeys.name)).join(', ')
        return dialogs.alert(t('screens.form.save-failed.title'), t('screens.form.ruled-out', { names }))
      }
      case 'disconnected':
        return tellFailure(
          unreachable(offline),
          t('screens.form.save-failed.title'),
          t('screens.form.save-failed.kept'),
        )
      case 'invalid':
      case 'told':
        // `useFirstError` leads to an error, and whatever else was wrong has been said.
        return undefined
      default:
        return ask(outcome)
    }
  })
  return (
    <>
      <OptionSheet saving={saving} />
      <SaveOverlay ready={ready} saving={saving} />
    </>
  )
}

/** It has left, and nobody has said no. An ended session refuses a new try unseen, and an earlier one may have arrived. */
const mayBeStored = ({ others, viewModel }: ReadyForm, error: unknown) => {
  const { unproven, corrections } = viewModel.sentEntries.note
  const hasLeft = isSessionEnd(error) ? unproven.length + corrections.length > 0 : others.sent.length > 0
  return hasLeft && !isRefusal(error)
}

const OptionSheet = observer(({ saving }: { saving: Saving }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const label = useSaveLabel(saving)
  const sheet = useRef<BottomSheetModal>(null)
  useEffect(
    () =>
      reaction(
        () => saving.phase === 'choosing',
        (isOpen) => (isOpen ? sheet.current?.present() : sheet.current?.close()),
      ),
    [saving],
  )
  return (
    <BottomSheet
      bottomSheetRef={sheet}
      showSeparator={false}
      title={label}
      // One that has yet to begin rising doesn't hear `close`, and would stay over a form whose save has been refused.
      onChange={(index) => {
        if (index >= 0 && saving.phase !== 'choosing') sheet.current?.close()
      }}
      onDismiss={() => saving.endChoice()}
    >
      <Body style={applyStyle('px-4 pb-2')}>{t('components.save-options.please-select')}</Body>
      {saving.options.map(({ key, title, subtitle, icon, disabled }, index) => (
        <View key={key} style={applyStyle(disabled ? 'opacity-40' : '')}>
          {index > 0 && <Divider />}
          <ListItem
            description={subtitle}
            disabled={disabled}
            iconName={icon}
            rightElement="none"
            title={title}
            onPress={() => void saving.save(key)}
          />
        </View>
      ))}
    </BottomSheet>
  )
})

/** Covers the form, so that nothing is pressed twice or changed on its way. */
const SaveOverlay = observer(({ ready, saving }: SaveProgressProps) => {
  const { phase } = saving
  const fileCount = ready.files.underWay.length
  const { applyStyle, getColor } = useTheme()
  const { t } = useTranslation()
  return (
    <Modal
      animationEnabled={false}
      aria-label={t(phase === 'saved' ? 'screens.form.saved' : 'screens.form.saving')}
      innerStyle={applyStyle('w-auto items-center px-10')}
      isVisible={phase === 'saving' || phase === 'saved'}
    >
      {phase === 'saving' && (
        <>
          <BusySpinner size={75} speed={750} />
          <H4 role="status">{t('screens.form.saving')}</H4>
          {fileCount > 0 && <Body role="status">{uploadingText(t, fileCount)}</Body>}
          <WayBack label={t('screens.form.back-to-form')} onPress={() => saving.stopWaiting()} />
        </>
      )}
      {/* Not whatever isn't "saving": a dialog that closes after a failure is drawn once more. */}
      {phase === 'saved' && (
        <>
          <Icon color={getColor('text-success-500')} name="check-circle" size={75} />
          <H4 role="status">{t('screens.form.saved')}</H4>
        </>
      )}
    </Modal>
  )
})
