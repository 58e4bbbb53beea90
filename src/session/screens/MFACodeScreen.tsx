/*
 * Takes a six-digit code or a backup code and has it verified, for a sign-in as well as for the
 * end of an MFA set-up. Digits submit themselves shortly after the last box is filled, and both
 * kinds of code go through the same submit, so they share one error text and one count of
 * refusals. A refusal counts towards the lock, while a request that fails does not. Success leads
 * to the backup codes during set-up and to AuthLoading during a sign-in. Sending a code runs
 * outside the busy state, so the boxes stay usable meanwhile.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { View } from 'react-native'

import { HierarchyOfTrust, logFailure } from '@/api'
import { Body, Busy, Button, Dialog, FieldErrorText, H2, TextLink, useNotice } from '@/components'
import { type TranslationKey, useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useTheme } from '@/theme'

import { getTranslatedErrorMessage } from '../errorTexts'
import { getDeviceInfo } from '../getDeviceInfo'
import { isStepDone } from '../isStepDone'
import { useAuth } from '../KelvoraAuthProvider'
import { useMFA } from '../useMFA'
import { BackupCode } from './multiFactor/BackupCode'
import { useCancelSignIn } from './multiFactor/useCancelSignIn'
import { usePaste } from './multiFactor/usePaste'
import { DigitBoxes, noDigits } from './parts/DigitBoxes'
import { StepFrame } from './parts/StepFrame'
import { useBusyStep } from './parts/useBusyStep'
import { useOnOpen } from './parts/useOnOpen'

/**
 * Its length also tells usePaste how long a code is. As the reset value it can't trigger a submit,
 * because its boxes are empty.
 */
const NO_CODE = noDigits(6)
/**
 * The third refusal locks the screen: failures goes 0, 1, 2, and at 3 isLocked becomes true.
 */
const MAX_FAILURES = 3
/** Leaves people a moment to see what they have typed. */
const SUBMIT_DELAY = 500
const RESEND_DELAY = 5000

const DESCRIPTIONS = {
  [HierarchyOfTrust.APP]: 'screens.mfa-code.description-app',
  [HierarchyOfTrust.EMAIL]: 'screens.mfa-code.description-email',
  [HierarchyOfTrust.SMS]: 'screens.mfa-code.description-sms',
} as const

/** Has another code sent, though not many in a row. */
const Resend = ({ onResend }: { onResend: () => void }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // It starts out waiting, since a code has normally just been sent when the link appears. Going
  // to the backup code and back mounts the link anew, so the five seconds begin again.
  const [isWaiting, setIsWaiting] = useState(true)
  useEffect(() => {
    // The timer's own change to false runs the effect once more, and it must not start another
    // timer then.
    if (!isWaiting) return undefined
    const timer = setTimeout(() => setIsWaiting(false), RESEND_DELAY)
    return () => clearTimeout(timer)
  }, [isWaiting])

  const resend = () => {
    // The wait begins with the press, whether or not the sending succeeds.
    setIsWaiting(true)
    onResend()
  }
  return (
    <View style={applyStyle('items-center gap-1 pt-8')}>
      <Body>{t('screens.mfa-code.havent-received')}</Body>
      <Body>
        <TextLink disabled={isWaiting} onPress={resend}>
          {t('screens.mfa-code.resend')}
        </TextLink>
      </Body>
    </View>
  )
}

/** Where somebody types the code of their second factor: at a sign-in, or to finish setting it up. */
export const MFACodeScreen = ({ navigation, route }: ScreenProps<'MFACode'>) => {
  const { mode, setup = false } = route.params
  const auth = useAuth()
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { initiateMFA, verifyMFACode } = useMFA()
  const { giveUp, isBusy, run } = useBusyStep()
  const { notice, show } = useNotice(5000)
  const { cancel, isCancelled, isCancelling } = useCancelSignIn()
  const { hasText, readCode } = usePaste(NO_CODE.length)
  const [digits, setDigits] = useState(NO_CODE)
  // Refused digits and refused backup codes add to the same number, and switching between the two
  // doesn't reset it.
  const [failures, setFailures] = useState(0)
  const [error, setError] = useState('')
  /** Null as long as the digits are asked for. */
  const [backupCode, setBackupCode] = useState<string | null>(null)
  // A lock makes the boxes read-only and takes away pasting, resending and the backup code.
  // Cancelling remains as the way out.
  const isLocked = failures >= MAX_FAILURES
  // An authenticator app makes its codes itself, so there is nothing to send or to resend.
  const isSent = mode !== HierarchyOfTrust.APP
  // The screen before this one has had a code sent when it's the first.
  const [hasCode, setHasCode] = useState(!isSent || setup)
  // While this isn't empty it is shown in place of the description, which would otherwise say that
  // a code is on its way.
  const [sendFailure, setSendFailure] = useState('')
  // What the server calls the channel may be news to the app.
  const description: TranslationKey | undefined = DESCRIPTIONS[mode]

  // It catches its own failures because it isn't wrapped in run. After a failed first try hasCode
  // stays false, so the description is held back until a code has really been sent.
  const sendCode = async (isFirstTry: boolean) => {
    setSendFailure('')
    try {
      await initiateMFA(isFirstTry)
      setHasCode(true)
    } catch (failure) {
      logFailure('[MFA]', failure)
      setSendFailure(getTranslatedErrorMessage(failure))
    }
  }
  useOnOpen(() => isSent && !setup && sendCode(true))

  const refuse = () => {
    // The new count and isLast come from the same value of this render. With failures at 2 the
    // state becomes 3 and the text is the one for too many attempts.
    setFailures(failures + 1)
    const isLast = failures + 1 >= MAX_FAILURES
    setError(t(isLast ? 'screens.mfa-code.too-many-attempts' : 'screens.mfa-code.wrong-code'))
  }

  const verify = async (code: string) => {
    // An empty result means that the code was refused. When the answer got lost but the sign-in
    // step turns out to be done, the code itself is returned, merely as something truthy that
    // passes the check below. A set-up can't do that, because its next screen needs the real
    // token.
    const token = await verifyMFACode(code, await getDeviceInfo()).catch(async (failure: unknown) => {
      // The answer may have been lost, and a backup code counts once.
      if (!setup && (await isStepDone('multifactorauthenticationloginaction', failure))) return code
      throw failure
    })
    // The ref is read after the wait, so it also knows of a cancellation that began while the
    // request ran. Then neither a refusal is counted nor a screen opened.
    if (isCancelled.current) return
    if (!token) {
      refuse()
    } else if (setup) {
      navigation.push('MFABackupCodes', { mode, token })
    } else {
      // The action has to be gone before AuthLoading opens, or this step would still be pending
      // there.
      auth.clearLoginActionOfType('multifactorauthenticationloginaction')
      navigation.navigate('AuthLoading')
    }
  }

  const submit = (code: string) =>
    run(async () => {
      setError('')
      try {
        await verify(code)
      } catch (failure) {
        // Nobody has refused the code, so this is no attempt.
        logFailure('[MFA]', failure)
        // Errors land in the text below the input and not in the failure count, so a lost
        // connection never locks anybody out.
        setError(getTranslatedErrorMessage(failure))
      } finally {
        // The boxes are emptied after success, refusal and failure alike. This calls setDigits and
        // not type, which would wipe the error that has just been set.
        setDigits(NO_CODE)
      }
    })
  // The timer calls the submit of the latest render, with its current failure count, although the
  // effect depends on the digits alone.
  const submitDigits = useEffectEvent(() => submit(digits.join('')))
  useEffect(() => {
    // The string '0' is truthy, so a typed zero counts as filled and only an empty box holds the
    // code back.
    if (!digits.every(Boolean)) return undefined
    const timer = setTimeout(() => submitDigits(), SUBMIT_DELAY)
    // A digit changed within the half second cancels the pending submit, and the wait starts over
    // with the new digits.
    return () => clearTimeout(timer)
  }, [digits])

  // Having the type of setDigits, it fits DigitBoxes directly and takes a pasted code as well.
  const type: typeof setDigits = (change) => {
    setError('')
    setDigits(change)
  }
  const exchange = () => {
    setError('')
    // An empty string opens the backup entry and null returns to the digits, so a half-typed
    // backup code is dropped with each switch.
    setBackupCode(backupCode === null ? '' : null)
  }
  const paste = async () => {
    const code = await readCode()
    // A pasted code goes the same way as a typed one: it clears the error and, when complete,
    // submits itself after the usual delay.
    if (code) type(code)
    else show(t('screens.mfa-code.paste-error'))
  }

  return (
    <StepFrame
      foot={
        <Button type="text" onPress={cancel}>
          {t('screens.mfa-code.cancel')}
        </Button>
      }
      notice={notice}
      title={t(setup ? 'screens.mfa-code.setup-title' : 'screens.mfa-code.enter-title')}
    >
      <View style={applyStyle('items-center gap-2 pb-6')}>
        <H2 style={applyStyle('text-center')}>{t('screens.mfa-code.subtitle')}</H2>
        {backupCode === null &&
          (sendFailure ? (
            <Dialog role="alert" style={applyStyle('text-center')}>
              {sendFailure}
            </Dialog>
          ) : (
            description && hasCode && <Dialog style={applyStyle('text-center')}>{t(description)}</Dialog>
          ))}
      </View>
      {isBusy || isCancelling ? (
        <Busy text={t('screens.mfa-code.verifying')} onGiveUp={giveUp} />
      ) : backupCode !== null && !isLocked ? (
        <BackupCode error={error} typed={backupCode} onSubmit={submit} onType={setBackupCode} />
      ) : (
        <>
          <DigitBoxes
            digits={digits}
            hasError={error !== ''}
            label={t('screens.mfa-code.subtitle')}
            name="code"
            readOnly={isLocked}
            setDigits={type}
          />
          <FieldErrorText error={error} style={applyStyle('mt-4 text-center')} />
          {hasText && !isLocked && (
            <Button style={applyStyle('mt-4')} type="text" onPress={paste}>
              {t('screens.mfa-code.paste-code')}
            </Button>
          )}
        </>
      )}
      {isSent && !isLocked && backupCode === null && <Resend onResend={() => sendCode(false)} />}
      {!setup && !isLocked && (
        <Button style={applyStyle('mt-8')} type="text" onPress={exchange}>
          {t(backupCode === null ? 'screens.mfa-code.use-backup-code' : 'screens.mfa-code.use-verification-code')}
        </Button>
      )}
    </StepFrame>
  )
}
