import { Text, type TextProps } from 'react-native'

import { styled } from '@/theme'

import { pressKeys } from './pressKeys'

const Linked = styled(Text, 'text-brand-500 font-medium', { isWaiting: 'text-grayscale-500' })

interface TextLinkProps extends TextProps {
  role?: 'button' | 'link'
}

/** Words that can be pressed, on their own or within a text, whose size they take. */
export const TextLink = ({ disabled, role = 'link', onPress, ...text }: TextLinkProps) => (
  <Linked
    aria-disabled={disabled}
    disabled={disabled}
    isWaiting={disabled}
    role={role}
    {...pressKeys(role)}
    {...text}
    // A browser would press it all the same.
    onPress={disabled ? undefined : onPress}
  />
)
