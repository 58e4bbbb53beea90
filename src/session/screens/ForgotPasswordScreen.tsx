/*
 * Takes a site and an email address and has the site send a link for a new password. `SiteChoice`
 * keeps the site and what it has answered, and `useStep` runs the sending, with its busy state,
 * notices and giving up. Nothing can be sent before both the site and the address are free of
 * problems.
 */
import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'
import type { TextInputInstance } from 'react-native'

import { Busy, Button, LabeledInput, TextArea } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useTheme } from '@/theme'

import { useAccounts } from '../AccountsProvider'
import { useAuth } from '../KelvoraAuthProvider'
import { isEmailAddress } from '../isEmailAddress'
import { SiteChoice } from './parts/SiteChoice'
import { SiteField } from './parts/SiteField'
import { StepFrame } from './parts/StepFrame'
import { useOnOpen } from './parts/useOnOpen'
import { useStep } from './parts/useStep'

/**
 * Gives the key of a text to translate, or undefined when the address will do. The empty case
 * comes first, so that an empty field is called required and not invalid.
 */
const findProblem = (emailAddress: string) => {
  if (!emailAddress) return 'screens.forget.email-required-error'
  return isEmailAddress(emailAddress) ? undefined : 'screens.forget.error-invalid-email'
}

/** Has the site send somebody a link with which they set a new password. */
export const ForgotPasswordScreen = observer(({ route }: ScreenProps<'ForgotPassword'>) => {
  const auth = useAuth()
  const { currentAccount } = useAccounts()
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { giveUp, isBusy, notice, run, show, whileWanted } = useStep()
  // Made once for the life of the screen, so typing doesn't lose the site's answer. With `||` an
  // empty `url` in the route also falls back to the current account, and without one the field
  // starts empty.
  const [site] = useState(
    () => new SiteChoice(auth.fetchApplicationDetails, route.params?.url || currentAccount?.url || ''),
  )
  const emailInput = useRef<TextInputInstance>(null)
  const [typed, setTyped] = useState('')
  const [isTouched, setIsTouched] = useState(false)
  const emailAddress = typed.trim()
  const problem = findProblem(emailAddress)
  // Checked by the keyboard's send key as well, since a disabled button doesn't stop that one.
  const canSend = !isBusy && !site.problem && !problem
  // The problem is shown only after the field has been left once, so nobody is corrected at the
  // first letter. Sending is barred from the start all the same.
  const shownProblem = isTouched && problem ? t(problem) : ''

  // A site known from the route or the account is asked on opening, so its details are often there
  // before somebody presses send.
  useOnOpen(() => site.address && site.ask())

  const send = () =>
    run(async () => {
      // Of an address that nobody answers to, no mail ever comes.
      if (!(site.details ?? (await whileWanted(site.ask())))) return
      // Comes after the check above, so the site has answered by now. The success message waits
      // for this request in turn: if it throws, the line that shows it isn't reached.
      await whileWanted(auth.sendForgotPassword(emailAddress, site.connection))
      show(t('screens.forget.success'), 'success', 3000)
    })

  return (
    <StepFrame
      description={t('screens.forget.instructions')}
      foot={
        <Button disabled={!canSend} testID="submit-button" onPress={send}>
          {t('screens.forget.send-link')}
        </Button>
      }
      notice={notice}
      showBackButton
      title={t('screens.forget.title')}
    >
      {isBusy ? (
        <Busy text={t('screens.forget.loading')} onGiveUp={giveUp} />
      ) : (
        <>
          <SiteField
            screen="forget"
            site={site}
            onLeave={() => site.ask()}
            onNext={() => emailInput.current?.focus()}
          />
          <LabeledInput error={shownProblem} label={t('screens.forget.email')} style={applyStyle('mt-4')}>
            <TextArea
              autoComplete="email"
              inputMode="email"
              inputRef={emailInput}
              placeholder={t('screens.mfa-setup-email.update-placeholder')}
              returnKeyType="send"
              rightIcon={typed ? 'close-circle' : undefined}
              rightIconOnPress={() => setTyped('')}
              testID="email-field"
              value={typed}
              onBlur={() => setIsTouched(true)}
              onChangeText={setTyped}
              onSubmitEditing={() => canSend && send()}
            />
          </LabeledInput>
        </>
      )}
    </StepFrame>
  )
})
