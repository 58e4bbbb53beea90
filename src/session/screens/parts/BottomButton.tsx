import { SafeAreaView } from 'react-native-safe-area-context'

import { Button } from '@/components'
import { styled } from '@/theme'

const Bar = styled(SafeAreaView, 'items-center p-4')
const Limited = styled(Button, 'max-w-2xl')

/** The one way on from a page that scrolls above it. */
export const BottomButton = ({ disabled, onPress, children }: Parameters<typeof Button>[0]) => (
  <Bar edges={['bottom']}>
    <Limited disabled={disabled} onPress={onPress}>
      {children}
    </Limited>
  </Bar>
)
