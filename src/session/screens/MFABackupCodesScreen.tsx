/*
 * Fetches the backup codes when the screen opens, shows them for copying and completes the MFA
 * set-up. Loading and finishing both go through the one run of useStep, so a single busy state
 * covers them and the spinner takes the place of the codes meanwhile. Finishing is the last act:
 * the server is told first, then the pending set-up action is cleared, and AuthLoading decides
 * what comes next.
 */
import { useState } from 'react'
import { View } from 'react-native'

import { Body, Busy, Button, H3 } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { clipboard } from '@/platform/clipboard'
import { styled, useTheme } from '@/theme'

import { useAuth } from '../KelvoraAuthProvider'
import { useMFA } from '../useMFA'
import { StepFrame } from './parts/StepFrame'
import { useOnOpen } from './parts/useOnOpen'
import { useStep } from './parts/useStep'

const Codes = styled(View, 'flex-row flex-wrap gap-3')
/** Two of them make a row. */
const Code = styled(View, 'flex-grow w-[40%] items-center p-3 rounded-md border border-grayscale-600')

/** The codes for a day on which the second factor is out of reach. With them its set-up is complete. */
export const MFABackupCodesScreen = ({ navigation, route }: ScreenProps<'MFABackupCodes'>) => {
  // MFACodeScreen passes both on; the token is what verifyMFACode returned there, and
  // finalizeMFASetup needs it.
  const { mode, token } = route.params
  const auth = useAuth()
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { fetchBackupCodes, finalizeMFASetup } = useMFA()
  const { giveUp, isBusy, notice, run, show } = useStep()
  // An empty list stands for not loaded, failed and given up alike. Once the screen is idle it
  // brings up the try-again button, and it keeps the copy button disabled.
  const [codes, setCodes] = useState<readonly string[]>([])

  const load = () => run(async () => setCodes(await fetchBackupCodes()))
  useOnOpen(load)

  const copy = async () => {
    await clipboard.writeSecret(codes.join('\n'))
    show(t('screens.mfa-backup-codes.copied'), 'success', 3000)
  }
  const finish = () =>
    run(async () => {
      // This must resolve before the action is cleared. A rejection skips the two lines below, so
      // the set-up still counts as pending and can be finished again.
      await finalizeMFASetup(mode, token)
      auth.clearLoginActionOfType('mfasetuploginaction')
      // The user may have left while the request ran. The action is cleared all the same, but
      // nobody is pulled away from another screen.
      if (navigation.isFocused()) navigation.navigate('AuthLoading')
    })

  return (
    <StepFrame
      description={t('screens.mfa-backup-codes.description')}
      foot={
        <>
          <Button disabled={codes.length === 0} onPress={copy}>
            {t('screens.mfa-backup-codes.copy-codes')}
          </Button>
          <Button disabled={isBusy} type="secondary" onPress={finish}>
            {t('screens.mfa-backup-codes.finish')}
          </Button>
        </>
      }
      notice={notice}
      showBackButton
      title={t('screens.mfa-backup-codes.title')}
    >
      <View style={applyStyle('p-4 gap-4 rounded-md bg-accent-800')}>
        <Body>{t('screens.mfa-backup-codes.copy-description')}</Body>
        {isBusy ? (
          <Busy text={t('screens.form.loading')} onGiveUp={giveUp} />
        ) : codes.length === 0 ? (
          <Button type="secondary" onPress={load}>
            {t('errors.try-again')}
          </Button>
        ) : (
          <Codes>
            {codes.map((code) => (
              <Code key={code} testID="mfa-backup-code">
                <H3 selectable>{code}</H3>
              </Code>
            ))}
          </Codes>
        )}
      </View>
    </StepFrame>
  )
}
