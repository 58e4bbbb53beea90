/*
 * Opens a dialog with a QR code that leads an athlete to the app. A press shows the spinner first,
 * then asks the server for the address, and the answer turns the spinner into either the code or
 * an error text. One state drives all of it: null is closed, 'loading' is waiting, and a `Code` is
 * an answer, good or bad.
 */
import { useState } from 'react'
import { View } from 'react-native'
import { SafeAreaView } from 'react-native-safe-area-context'

import { IMembershipService, logFailure } from '@/api'
import { Body, Button, BusySpinner, Column, H2, Modal } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { QRCode } from './QRCode'

/** Where there is room for it. */
const CODE_SIZE = 350

/** The web address from which the athlete gets the app; null when the server gives none. */
async function fetchOnboardingAddress(userId: number) {
  try {
    const text = await IMembershipService.getAuthenticationToken(userId)
    return text?.includes('https://') ? text : null
  } catch (error) {
    logFailure('[ONBOARDING]', error)
    return null
  }
}

/**
 * Wrapped in an object so that an answer without an address, which shows the error, differs from
 * the bare null that closes the dialog.
 */
interface Code {
  address: string | null
}

const OnboardingCode = ({ code, onDone }: { code: Code | 'loading'; onDone: () => void }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  if (code === 'loading') return <BusySpinner size={56} testID="loading-spinner-qr" />
  if (!code.address) {
    return (
      <Body role="alert" style={applyStyle('text-danger-500')}>
        {t('screens.athlete-profile.onboarding.modal-error')}
      </Body>
    )
  }
  const title = t('screens.athlete-profile.onboarding.download-the-app')
  return (
    <>
      <View style={[applyStyle('w-full'), { aspectRatio: 1, maxWidth: CODE_SIZE }]}>
        <QRCode aria-label={title} text={code.address} />
      </View>
      <H2>{title}</H2>
      <Body style={applyStyle('text-center')}>{t('screens.athlete-profile.onboarding.modal-instructions')}</Body>
      <Button type="accent" onPress={onDone}>
        {t('screens.athlete-profile.onboarding.cancel')}
      </Button>
    </>
  )
}

/** For staff who bring an athlete to the app: a code that the athlete's own phone reads off this screen. */
export const Onboarding = ({ userId }: { userId: number }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  /** While there is none, the dialog is closed. */
  const [code, setCode] = useState<Code | 'loading' | null>(null)

  const open = async () => {
    setCode('loading')
    // Never rejects, since failures are caught and logged inside, so the spinner gives way whether
    // or not the request succeeds.
    const address = await fetchOnboardingAddress(userId)
    // Whoever closed the dialog while the request ran has set the state to null, and it stays
    // null: a late answer must not open the dialog again.
    setCode((now) => now && { address })
  }
  const close = () => setCode(null)

  return (
    <SafeAreaView edges={['bottom']}>
      <Column style={applyStyle('p-4')}>
        <Button type="secondary" onPress={open}>
          {t('screens.athlete-profile.onboard')}
        </Button>
      </Column>
      <Modal aria-label={t('screens.athlete-profile.onboard')} handleClose={close} isVisible={code !== null}>
        <View style={applyStyle('items-center gap-4 pt-8')}>
          {code && <OnboardingCode code={code} onDone={close} />}
        </View>
      </Modal>
    </SafeAreaView>
  )
}
