import type { ReactNode } from 'react'
import { View } from 'react-native'
import { SafeAreaView } from 'react-native-safe-area-context'

import { Button, Column } from '@/components'
import { styled } from '@/theme'

const Notices = styled(View, 'h-0')
const Foot = styled(Column, 'p-4')

interface BottomButtonProps extends Pick<Parameters<typeof Button>[0], 'disabled' | 'onPress' | 'children'> {
  /** Shows above the button, which can be pressed again at once. */
  notice: ReactNode
}

/** The one way on from a page that scrolls above it. */
export const BottomButton = ({ notice, ...button }: BottomButtonProps) => (
  <SafeAreaView edges={['bottom']}>
    <Foot>
      <Notices>{notice}</Notices>
      <Button {...button} />
    </Foot>
  </SafeAreaView>
)
