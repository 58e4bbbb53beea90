import { useTheme } from '@/theme'

import { Icon } from './Icon'

interface CheckboxMarkProps {
  checked: boolean
  disabled?: boolean | undefined
  hasError?: boolean | undefined
  testID?: string | undefined
}

/** Takes no touches and is silent: the row around it is pressed, and tells whether it's checked. */
export const CheckboxMark = ({ checked, disabled, hasError, testID }: CheckboxMarkProps) => {
  const { getColor } = useTheme()
  const colorClass = () => {
    if (disabled) return 'text-grayscale-600'
    if (hasError) return 'text-danger-500'
    return checked ? 'text-brand-500' : 'text-grayscale-400'
  }
  return (
    <Icon
      color={getColor(colorClass())}
      name={checked ? 'checkbox-marked' : 'checkbox-blank-outline'}
      testID={testID}
    />
  )
}
