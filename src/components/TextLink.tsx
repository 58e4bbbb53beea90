import { Text, type TextProps } from 'react-native'

import { styled } from '@/theme'

const Linked = styled(Text, 'text-brand-500 font-medium')

/** Words that can be pressed, on their own or within a text, whose size they take. */
export const TextLink = (props: TextProps) => <Linked role="link" {...props} />
