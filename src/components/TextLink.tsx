import { Text, type TextProps } from 'react-native'

import { styled } from '@/theme'

const Linked = styled(Text, 'text-brand-500 font-medium', { isWaiting: 'text-grayscale-500' })

/** Words that can be pressed, on their own or within a text, whose size they take. */
export const TextLink = ({ disabled, ...text }: TextProps) => (
  <Linked aria-disabled={disabled} disabled={disabled} isWaiting={disabled} role="link" {...text} />
)
