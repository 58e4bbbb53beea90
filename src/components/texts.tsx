import type { ComponentProps } from 'react'
import { Text } from 'react-native'

import { styled } from '@/theme'

/** The classes of each text, also for texts that come as HTML. */
export const textStyles = {
  H1: 'text-2xl md:text-3xl text-grayscale-50 font-semibold leading-8',
  H2: 'text-xl md:text-2xl text-grayscale-50 font-semibold leading-7',
  H3: 'text-base md:text-lg text-grayscale-50 font-semibold leading-6',
  H4: 'text-base md:text-lg text-grayscale-50 font-medium leading-6',
  Dialog: 'text-base md:text-lg text-grayscale-50 font-normal leading-6',
  Subtitle: 'text-sm md:text-base text-grayscale-200 font-normal leading-5',
  Body: 'text-sm md:text-base text-grayscale-300 font-normal leading-5',
  Label: 'text-sm md:text-base text-grayscale-200 font-medium leading-5',
  Fine: 'text-xs md:text-sm text-grayscale-50 font-medium leading-4',
}

const Heading = (props: ComponentProps<typeof Text>) => <Text role="heading" {...props} />

export const H1 = styled(Heading, textStyles.H1)
export const H2 = styled(Heading, textStyles.H2)
export const H3 = styled(Text, textStyles.H3)
export const H4 = styled(Text, textStyles.H4)
export const Dialog = styled(Text, textStyles.Dialog)
export const Subtitle = styled(Text, textStyles.Subtitle)
export const Body = styled(Text, textStyles.Body)
export const Label = styled(Text, textStyles.Label)
export const Fine = styled(Text, textStyles.Fine)
