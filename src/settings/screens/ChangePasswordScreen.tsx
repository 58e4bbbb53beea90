/*
 * Takes the existing password and a new one, judges what the device can judge, and hands both to
 * changePassword. The outcome becomes a mark on a field, a list of unmet conditions or a notice,
 * and it decides the phase: typing shows the form, waiting hides it behind a busy sign, and done
 * keeps it hidden until Home opens. The site's policy is fetched on opening, because the new
 * password is measured by it.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { type TextInputInstance, View } from 'react-native'

import type { PasswordPolicyRecord } from '@/api'
import {
  Alert,
  Busy,
  Button,
  Divider,
  H3,
  KeyboardAwareScrollView,
  NewPassword,
  PasswordField,
  ScreenContainer,
  useNewPassword,
  useNotice,
} from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useOffline } from '@/offline'
import { useAccounts, useUser } from '@/session'
import { useTheme } from '@/theme'

import { changePassword } from '../changePassword'

/** Long enough to be read. */
const SUCCESS_STAYS = 2000

/** Where a user with a password of this site's own replaces it. */
export const ChangePasswordScreen = observer(({ navigation }: ScreenProps<'ChangePassword'>) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const [user, accounts, { isOfflineMode }] = [useUser(), useAccounts(), useOffline()]
  const { hide, notice, show, showFailure } = useNotice()
  const { policy, fetchPolicy } = usePasswordPolicy()
  const [existing, setExisting] = useState('')
  const next = useNewPassword('change-password', policy)
  // Set by a failed check and cleared by the next keystroke in the field, as it applies only to
  // the text that was sent.
  const [isRefused, setIsRefused] = useState(false)
  const [unmetConditions, setUnmetConditions] = useState<readonly string[]>([])
  /** After a success the form doesn't come back: nothing of it is right any more. */
  const [phase, setPhase] = useState<'typing' | 'waiting' | 'done'>('typing')
  // Lets the return key of the existing password's field move the focus to the new one.
  const nextInput = useRef<TextInputInstance>(null)

  // An empty field counts as a problem from the start, so saving is barred until something is
  // typed. Whether the password is right turns out only in changePassword.
  const existingProblem = existing ? undefined : t('screens.change-password.password-requried')
  // Offline mode bars saving too, since the change has to reach the server.
  const canSave = !existingProblem && next.isGood && !isOfflineMode

  /** Gives what the screen shows next. */
  const tell = async () => {
    // A rejection isn't caught here but passes on to save, which shows it.
    const outcome = await changePassword({ user, accounts }, existing, next.text)
    if (outcome === 'changed') {
      show(t('screens.change-password.success'), 'success', 3000)
      // Home opens after 2000 ms, but only if this screen still has the focus, so whoever has gone
      // elsewhere by then isn't pulled away.
      setTimeout(() => navigation.isFocused() && navigation.navigate('Tabs', { screen: 'Home' }), SUCCESS_STAYS)
      return 'done'
    }
    // The chain deals with each outcome that is a string, which leaves the object with unmet for
    // its last branch.
    if (outcome === 'wrongPassword') setIsRefused(true)
    else if (outcome === 'notValidated') show(t('screens.change-password.validation-failed'))
    else if (outcome === 'notChanged') show(t('screens.change-password.error-changing'))
    else setUnmetConditions(outcome.unmet)
    // The form returns with both texts still in it, so that they can be mended and sent again.
    return 'typing'
  }

  const save = async () => {
    // The keyboard's submit comes here past the disabled button, so the conditions are checked
    // again. The phase keeps a second press from sending the change twice.
    if (!canSave || phase !== 'typing') return
    // A notice from the last try would otherwise stand beside the one under way.
    hide()
    setPhase('waiting')
    try {
      // The next phase is whatever tell returns, so done is reached by a success alone.
      setPhase(await tell())
    } catch (error) {
      // changePassword turns a failed validation or a refused change into an outcome. What lands
      // here is a rejection that it lets through, such as a check of the existing password that
      // nobody answered.
      showFailure(error)
      setPhase('typing')
    }
  }

  return (
    <>
      <ScreenContainer
        contentStyle={applyStyle('flex-grow items-center px-4 py-6')}
        screenName={t('screens.change-password.title')}
        showBackButton
      >
        <KeyboardAwareScrollView keyboardShouldPersistTaps="handled">
          {phase === 'waiting' && <Busy text={t('screens.change-password.loading')} />}
          {/* What was typed stays while the server is asked. */}
          <View style={applyStyle(phase === 'typing' ? 'w-full' : 'hidden')}>
            <H3 role="heading">{t('screens.change-password.enter-existing-password')}</H3>
            <PasswordField
              autoFocus
              label={t('screens.change-password.existing-password')}
              problem={isRefused ? t('screens.change-password.error-existing-password') : existingProblem}
              returnKeyType="next"
              submitBehavior="submit"
              testID="existing-password-field"
              value={existing}
              onChangeText={(text) => {
                setIsRefused(false)
                setExisting(text)
              }}
              onSubmitEditing={() => nextInput.current?.focus()}
            />
            <Divider style={applyStyle('my-6')} />
            <H3 role="heading">{t('screens.change-password.enter-new-password')}</H3>
            <NewPassword inputRef={nextInput} typed={next} unmetConditions={unmetConditions} onSubmit={save}>
              {policy === null && (
                <View style={applyStyle('gap-2 py-3')}>
                  <Alert title={t('screens.change-password.validation-failed')} type="warning" />
                  <Button type="secondary" onPress={fetchPolicy}>
                    {t('errors.try-again')}
                  </Button>
                </View>
              )}
            </NewPassword>
            <View style={applyStyle('gap-3 pt-8')}>
              <Button disabled={!canSave} testID="submit-button" onPress={save}>
                {t('screens.change-password.save')}
              </Button>
              <Button type="text" onPress={navigation.goBack}>
                {t('screens.change-password.cancel')}
              </Button>
            </View>
          </View>
        </KeyboardAwareScrollView>
      </ScreenContainer>
      {notice}
    </>
  )
})

/** What the site wants of this user's passwords; null when it can't be asked, and until then no password will do. */
function usePasswordPolicy() {
  const user = useUser()
  // Undefined until the first answer. The warning waits for null, so it doesn't flash up while the
  // policy is loading.
  const [policy, setPolicy] = useState<PasswordPolicyRecord | null>()
  // Serves the first request and the button for another try; a policy that arrives replaces null
  // and takes the warning away.
  const fetchPolicy = () => void user.fetchPasswordPolicy(user.user?.id).then(setPolicy)
  // An effect event lets the effect run on mounting only and still call the function of the latest
  // render.
  const fetchFirst = useEffectEvent(fetchPolicy)
  useEffect(() => fetchFirst(), [])
  return { policy, fetchPolicy }
}
