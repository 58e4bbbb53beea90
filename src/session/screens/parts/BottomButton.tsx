import type { ReactNode } from 'react'
import { View } from 'react-native'
import { SafeAreaView } from 'react-native-safe-area-context'

import { Button } from '@/components'
import { styled } from '@/theme'

const Bar = styled(SafeAreaView, 'items-center p-4')
const Notices = styled(View, 'w-full max-w-2xl h-0')
const Limited = styled(Button, 'max-w-2xl')

interface BottomButtonProps extends Pick<Parameters<typeof Button>[0], 'disabled' | 'onPress' | 'children'> {
  /** Shows above the button, which can be pressed again at once. */
  notice: ReactNode
}

/** The one way on from a page that scrolls above it. */
export const BottomButton = ({ notice, ...button }: BottomButtonProps) => (
  <Bar edges={['bottom']}>
    <Notices>{notice}</Notices>
    <Limited {...button} />
  </Bar>
)
