import { View } from 'react-native'

import { Button, LabeledInput, TextArea } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

interface BackupCodeProps {
  error: string
  typed: string
  onType: (text: string) => void
  /** Takes the code as it was shown when the second factor was set up: it may have letters. */
  onSubmit: (code: string) => void
}

/** Takes the place of the digits for somebody whose second factor is out of reach. */
export const BackupCode = ({ error, typed, onType, onSubmit }: BackupCodeProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const code = typed.trim()
  const submit = () => code && onSubmit(code)
  return (
    <View style={applyStyle('gap-4')}>
      <LabeledInput error={error} label={t('screens.mfa-code.backup-code')}>
        <TextArea
          autoCapitalize="none"
          autoCorrect={false}
          autoFocus
          returnKeyType="go"
          testID="backup-code"
          value={typed}
          onChangeText={onType}
          onSubmitEditing={submit}
        />
      </LabeledInput>
      <Button disabled={!code} onPress={submit}>
        {t('screens.login.sign-in')}
      </Button>
    </View>
  )
}
