import type { ComponentProps } from 'react'
import { Platform, Text } from 'react-native'

import { styled } from '@/theme'

import { useAnnouncement } from './announce'
import { fittingLines } from './fittingSize'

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

type TextProps = ComponentProps<typeof Text>

/** As in iPhones' own labels, which keep Korean words whole. */
const LINES = { lineBreakStrategyIOS: 'standard' } as const

/** Browsers say by themselves what has such a role as soon as it shows. Phones have to be told. */
const News = (props: TextProps) => {
  const { children } = props
  useAnnouncement(Platform.OS !== 'web' && typeof children === 'string' ? children : undefined)
  return <Text {...LINES} {...props} />
}

const Plain = ({ numberOfLines, ...text }: TextProps) => {
  const props = numberOfLines ? { numberOfLines: fittingLines(numberOfLines), ...text } : text
  return props.role === 'alert' || props.role === 'status' ? <News {...props} /> : <Text {...LINES} {...props} />
}
const Heading = (props: TextProps) => <Plain role="heading" {...props} />

export const H1 = styled(Heading, textStyles.H1)
export const H2 = styled(Heading, textStyles.H2)
export const H3 = styled(Plain, textStyles.H3)
export const H4 = styled(Plain, textStyles.H4)
export const Dialog = styled(Plain, textStyles.Dialog)
export const Subtitle = styled(Plain, textStyles.Subtitle)
export const Body = styled(Plain, textStyles.Body)
export const Label = styled(Plain, textStyles.Label)
export const Fine = styled(Plain, textStyles.Fine)
