/*
 * Shows the key for an authenticator app, to be opened there or copied by hand, and then leads on
 * to the first code. The key lives in useMFA and not in this screen, so loading returns nothing
 * here and the field fills when the hook's value changes. Fetching, opening the app and going on
 * share one busy state, which disables the next button and offers a way back.
 */
import { track } from '@/analytics'
import { HierarchyOfTrust } from '@/api'
import { Button, Dialog, TextArea, WayBack } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { clipboard } from '@/platform/clipboard'
import { links } from '@/platform/links'
import { useTheme } from '@/theme'

import { useMFA } from '../useMFA'
import { AuthenticatorCard } from './multiFactor/AuthenticatorCard'
import { SetupCard } from './multiFactor/SetupCard'
import { StepFrame } from './parts/StepFrame'
import { useOnOpen } from './parts/useOnOpen'
import { useStep } from './parts/useStep'

/** Where codes are set up that an authenticator app makes. */
export const MFASetupAppScreen = ({ navigation }: ScreenProps<'MFASetupApp'>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { authenticatorKey, fetchAuthenticatorKey, initiateMFA } = useMFA()
  const { giveUp, isBusy, notice, run, show, whileWanted } = useStep()

  // The hook keeps the result itself, so there is nothing to store here, unlike the lists of codes
  // and channels on the neighbouring screens.
  const load = () => run(fetchAuthenticatorKey)
  useOnOpen(load)

  const copy = async () => {
    // The copy icon is there before the key is. Without this check a press would report success
    // with nothing copied.
    if (!authenticatorKey) return
    await clipboard.writeSecret(authenticatorKey)
    show(t('screens.mfa-setup-app.copied'), 'success', 3000)
  }

  const proceed = () =>
    run(async () => {
      // It has to happen here, because MFACode doesn't initiate anything itself when it is opened
      // with setup.
      await whileWanted(initiateMFA(true))
      // Counted once the initiation has succeeded, even if the user has left the screen by then.
      track('MFA Setup', { MFAMethod: 'AuthApp' })
      // The setup flag makes the code screen go on to the backup codes and not to AuthLoading.
      if (navigation.isFocused()) navigation.navigate('MFACode', { mode: HierarchyOfTrust.APP, setup: true })
    })

  return (
    <StepFrame
      foot={
        <>
          <Button disabled={isBusy} onPress={proceed}>
            {t('screens.mfa-setup-app.next')}
          </Button>
          <Button type="secondary" onPress={() => navigation.navigate('MFASelection')}>
            {t('screens.mfa-setup-app.authenticate-another-way')}
          </Button>
        </>
      }
      notice={notice}
      showBackButton
      title={t('screens.mfa-setup-app.title')}
    >
      <Dialog style={applyStyle('mb-6')}>{t('screens.mfa-setup-app.instructions')}</Dialog>
      <AuthenticatorCard onOpen={(address) => run(() => links.open(address))} />
      <SetupCard
        description={t('screens.mfa-setup-app.manual-setup-description')}
        title={t('screens.mfa-setup-app.manual-setup-title')}
      >
        <TextArea
          aria-label={t('screens.mfa-setup-app.manual-setup-title')}
          inputStyle={applyStyle('text-grayscale-50')}
          readOnly
          rightIcon="content-copy"
          rightIconOnPress={copy}
          testID="mfa-auth-key"
          value={authenticatorKey ?? ''}
        />
        {!authenticatorKey && !isBusy && (
          <Button type="secondary" onPress={load}>
            {t('errors.try-again')}
          </Button>
        )}
      </SetupCard>
      {isBusy && <WayBack onPress={giveUp} />}
    </StepFrame>
  )
}
