/*
 * Holds and checks a new password that is typed twice. `useNewPassword` keeps both texts and
 * derives their problems on every render; a screen passes its result to `NewPassword` as `typed`,
 * whose fields write back through the setters. The screen can read `isGood` from the same result.
 */
import { type ReactNode, type Ref, useRef, useState } from 'react'
import type { TextInputInstance } from 'react-native'

import type { PasswordPolicyRecord } from '@/api'
import { useTranslation } from '@/i18n'
import { meetsPasswordPolicy } from '@/session'

import { PasswordField } from './PasswordField'
import { PasswordPolicy } from './PasswordPolicy'

/**
 * What somebody chooses as their password, typed twice, for the `NewPassword` of a screen. Without a policy, none will do.
 */
export function useNewPassword(
  screen: 'change-password' | 'password-expired',
  policy: PasswordPolicyRecord | null | undefined,
) {
  const { t } = useTranslation()
  const [text, setText] = useState('')
  const [confirmation, setConfirmation] = useState('')
  // An empty field is a problem whatever `isGood` says. Without that, two empty fields would match
  // each other and the confirmation would pass.
  const findProblem = (typed: string, isGood: boolean, otherwise: 'doesnt-meet-conditions' | 'passwords-dont-match') =>
    typed && isGood ? undefined : t(`screens.${screen}.${typed ? otherwise : 'password-requried'}`)

  const problem = findProblem(text, meetsPasswordPolicy(policy, text), 'doesnt-meet-conditions')
  // Compared with the current first text, so changing "abc" to "abcd" there makes a confirmation
  // of "abc" wrong again.
  const confirmationProblem = findProblem(confirmation, confirmation === text, 'passwords-dont-match')
  const isGood = !problem && !confirmationProblem
  return { confirmation, confirmationProblem, isGood, policy, problem, screen, setConfirmation, setText, text }
}

interface NewPasswordProps {
  typed: ReturnType<typeof useNewPassword>
  /** What the server found wrong with it. */
  unmetConditions: readonly string[]
  /**
   * Called from the keyboard of the second field, and only when both texts are good; the first
   * field just moves the focus on.
   */
  onSubmit: () => unknown
  autoFocus?: boolean
  inputRef?: Ref<TextInputInstance>
  /** Stands in the place of the rules while they aren't known. */
  children?: ReactNode
}

/** The fields for a new password, with the rules between them. */
export const NewPassword = ({ typed, unmetConditions, onSubmit, children, ...first }: NewPasswordProps) => {
  // `first` holds what is left, `autoFocus` and `inputRef`, and goes to the first field only. That
  // field shows no problem until there is a policy, yet `isGood` still takes the problem into
  // account.
  const { t } = useTranslation()
  const confirmationInput = useRef<TextInputInstance>(null)
  const { policy, screen } = typed
  return (
    <>
      <PasswordField
        label={t(`screens.${screen}.new-password`)}
        problem={policy ? typed.problem : undefined}
        returnKeyType="next"
        submitBehavior="submit"
        testID="password-field"
        value={typed.text}
        onChangeText={typed.setText}
        onSubmitEditing={() => confirmationInput.current?.focus()}
        {...first}
      />
      {children}
      <PasswordPolicy passwordPolicy={policy} passwordToTest={typed.text} unmetConditions={unmetConditions} />
      <PasswordField
        inputRef={confirmationInput}
        label={t(`screens.${screen}.confirm-new-password`)}
        problem={typed.confirmationProblem}
        returnKeyType="go"
        testID="confirm-password-field"
        value={typed.confirmation}
        onChangeText={typed.setConfirmation}
        onSubmitEditing={() => typed.isGood && onSubmit()}
      />
    </>
  )
}
