import type { PropsWithChildren, ReactNode } from 'react'
import { View } from 'react-native'

import { KeyboardAwareScrollView, ScreenContainer } from '@/components'
import { styled, useTheme } from '@/theme'

interface StepFrameProps {
  title: string
  description?: string | undefined
  showBackButton?: boolean
  /** The ways on and out. */
  foot?: ReactNode
  /** Shows above the foot, which can be pressed again at once. */
  notice?: ReactNode
}

const Column = styled(View, 'flex-grow w-full')
const Notices = styled(View, 'w-full h-0')
const Foot = styled(View, 'w-full gap-3 pt-8')

/** The frame of a step that somebody takes on the way in: one column under its title, and the ways on at the foot. */
export const StepFrame = ({ title, foot, notice, children, ...header }: PropsWithChildren<StepFrameProps>) => {
  const { applyStyle } = useTheme()
  return (
    <ScreenContainer contentStyle={applyStyle('flex-grow items-center px-4 py-6')} screenName={title} {...header}>
      <KeyboardAwareScrollView keyboardShouldPersistTaps="handled">
        <Column>{children}</Column>
        <Notices>{notice}</Notices>
        <Foot>{foot}</Foot>
      </KeyboardAwareScrollView>
    </ScreenContainer>
  )
}
