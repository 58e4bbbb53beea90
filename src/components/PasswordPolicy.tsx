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

const PolicyItem = ({ valid, message }: { valid: boolean; message: string }) => {
  const { applyStyle, getColor, getSize } = useTheme()
  const color = getColor(valid ? 'text-success-500' : 'text-danger-500')
  return (
    <Line accessible aria-checked={valid} aria-label={message} role="checkbox" testID="password-policy-item">
      <Icon color={color} name={valid ? 'check-circle-outline' : 'alert-circle-outline'} size={getSize('text-xl')} />
      <Body style={applyStyle('flex-1')}>{message}</Body>
    </Line>
  )
}

/** What an organisation wants of a password, ticked off while it is typed. */
export const PasswordPolicy = ({ passwordToTest, passwordPolicy, unmetConditions }: PasswordPolicyProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const [showsExamples, setShowsExamples] = useState(false)
  if (!passwordPolicy) return null

  const rules = formatPasswordPolicy(passwordPolicy)
  return (
    <View style={applyStyle('gap-1 py-3')}>
      <Body>{t('components.password-policy.password-must')}</Body>
      {rules.map(([rule, value]) => (
        <PolicyItem
          key={rule}
          message={t(`components.password-policy.${rule}`, { count: value })}
          valid={checkPasswordCondition(rule, value, passwordToTest)}
        />
      ))}
      {unmetConditions?.map((message) => (
        <PolicyItem key={message} message={message} valid={false} />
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
