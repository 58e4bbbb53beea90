/*
 * Turns a policy record into rows of rules and works out the state of each row on each render from
 * the password passed in, so no verdict is stored. `formatPasswordPolicy` gives pairs of a rule
 * and its value, `stateOf` picks one of three states for a pair, and `PolicyItem` looks up the
 * colour and icon of that state. Messages in `unmetConditions` are added below as unmet rows,
 * without being tested against the password again. The only state held here is whether the
 * examples are open.
 */
import { useState } from 'react'
import { View } from 'react-native'

import type { PasswordPolicyRecord } from '@/api'
import { useTranslation } from '@/i18n'
import { checkPasswordCondition, formatPasswordPolicy } from '@/session'
import { styled, useTheme } from '@/theme'

import { Icon } from './Icon'
import { Modal } from './Modal'
import { TextLink } from './TextLink'
import { Body, Dialog } from './texts'

interface PasswordPolicyProps {
  passwordToTest: string
  /** Without one there is nothing to show. */
  passwordPolicy: PasswordPolicyRecord | null | undefined
  /** What the server found wrong with a password that met the policy. */
  unmetConditions?: readonly string[]
}

const Line = styled(View, 'flex-row items-center gap-2')

/**
 * The keys are the states a row can have. `PolicyItem` takes its type from them, so a new state
 * has to be added here before `stateOf` can return it.
 */
const LOOKS = {
  met: { color: 'text-success-500', icon: 'check-circle-outline' },
  unmet: { color: 'text-danger-500', icon: 'alert-circle-outline' },
  /** Nothing has been typed, so nothing is wrong. */
  open: { color: 'text-grayscale-400', icon: 'circle-outline' },
} as const

const PolicyItem = ({ state, message }: { state: keyof typeof LOOKS; message: string }) => {
  const { applyStyle, getColor, getSize } = useTheme()
  const { color, icon } = LOOKS[state]
  // A screen reader meets the row as one checkbox, ticked for `met` alone.
  return (
    <Line accessible aria-checked={state === 'met'} aria-label={message} role="checkbox" testID="password-policy-item">
      <Icon color={getColor(color)} name={icon} size={getSize('text-xl')} />
      <Body style={applyStyle('flex-1')}>{message}</Body>
    </Line>
  )
}

/** What an organisation wants of a password, ticked off while it is typed. */
export const PasswordPolicy = ({ passwordToTest, passwordPolicy, unmetConditions }: PasswordPolicyProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const [showsExamples, setShowsExamples] = useState(false)
  // Comes after the hooks, as React needs the same ones in the same order on each render.
  if (!passwordPolicy) return null

  const rules = formatPasswordPolicy(passwordPolicy)
  // With an empty password each rule is `open`. From the first character on it is `met` or
  // `unmet`, and it goes back to `open` when the field is emptied.
  const stateOf = ([rule, value]: (typeof rules)[number]) => {
    if (!passwordToTest) return 'open'
    return checkPasswordCondition(rule, value, passwordToTest) ? 'met' : 'unmet'
  }
  return (
    <View style={applyStyle('gap-1 py-3')}>
      <Body>{t('components.password-policy.password-must')}</Body>
      {rules.map(([rule, value]) => (
        <PolicyItem
          key={rule}
          message={t(`components.password-policy.${rule}`, { count: value })}
          state={stateOf([rule, value])}
        />
      ))}
      {unmetConditions?.map((message) => (
        <PolicyItem key={message} message={message} state="unmet" />
      ))}
      {rules.some(([rule]) => rule === 'prohibitCommonPatterns') && (
        <Body>
          <TextLink style={applyStyle('underline')} onPress={() => setShowsExamples(true)}>
            {t('components.password-policy.see-examples')}
          </TextLink>
        </Body>
      )}
      <Modal
        handleClose={() => setShowsExamples(false)}
        isVisible={showsExamples}
        title={t('components.password-policy.common-patterns')}
      >
        <Dialog>{t('components.password-policy.consecutive-characters')}</Dialog>
        <Dialog>{t('components.password-policy.consecutive-numbers')}</Dialog>
        <Dialog>{t('components.password-policy.consecutive-symbols')}</Dialog>
      </Modal>
    </View>
  )
}
