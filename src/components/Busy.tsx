import { View } from 'react-native'

import { styled, useTheme } from '@/theme'

import { BusySpinner } from './BusySpinner'
import { Body } from './texts'

const Box = styled(View, 'items-center justify-center py-8')

/** Stands in the place of what the server is asked for. */
export const Busy = ({ text }: { text: string }) => {
  const { applyStyle, getColor } = useTheme()
  return (
    <Box>
      <BusySpinner color={getColor('text-brand-500')} size={56} testID="loading-spinner" />
      <Body role="status" style={applyStyle('mt-4')}>
        {text}
      </Body>
    </Box>
  )
}
