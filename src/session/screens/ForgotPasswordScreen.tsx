import { observer } from 'mobx-react-lite'
import { useState } from 'react'

import { Busy, Button, FieldErrorText, Label, TextArea } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useTheme } from '@/theme'

import { useAccounts } from '../AccountsProvider'
import { useAuth } from '../KelvoraAuthProvider'
import { isEmailAddress } from './parts/isEmailAddress'
import { SiteChoice } from './parts/SiteChoice'
import { SiteField } from './parts/SiteField'
import { StepFrame } from './parts/StepFrame'
import { useOnOpen } from './parts/useOnOpen'
import { useStep } from './parts/useStep'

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
  const [site] = useState(
    () => new SiteChoice(auth.fetchApplicationDetails, route.params?.url || currentAccount?.url || ''),
  )
  const [typed, setTyped] = useState('')
  const [isTouched, setIsTouched] = useState(false)
  const emailAddress = typed.trim()
  const problem = findProblem(emailAddress)
  const shownProblem = isTouched && problem ? t(problem) : ''

  useOnOpen(() => site.address && site.ask())

  const send = () =>
    run(async () => {
      site.connect()
      await whileWanted(auth.sendForgotPassword(emailAddress, site.connection))
      show(t('screens.forget.success'), 'success', 3000)
    })

  return (
    <StepFrame
      description={t('screens.forget.instructions')}
      foot={
        <Button disabled={isBusy || Boolean(site.problem ?? problem)} testID="submit-button" onPress={send}>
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
          <SiteField screen="forget" site={site} onLeave={() => site.ask()} />
          <Label style={applyStyle('mt-4 mb-1')}>{t('screens.forget.email')}</Label>
          <TextArea
            aria-label={t('screens.forget.email')}
            autoComplete="email"
            hasError={shownProblem !== ''}
            inputMode="email"
            placeholder={t('screens.mfa-setup-email.update-placeholder')}
            rightIcon={typed ? 'close-circle' : undefined}
            rightIconOnPress={() => setTyped('')}
            testID="email-field"
            value={typed}
            onBlur={() => setIsTouched(true)}
            onChangeText={setTyped}
          />
          <FieldErrorText error={shownProblem} />
        </>
      )}
    </StepFrame>
  )
})
