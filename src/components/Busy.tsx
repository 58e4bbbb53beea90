import { View } from 'react-native'

import { styled, useTheme } from '@/theme'

import { BusySpinner } from './BusySpinner'
import { Body } from './texts'
import { WayBack } from './WayBack'

const Box = styled(View, 'items-center justify-center py-8')

interface BusyProps {
  text: string
  /** For a wait that covers the way back: it is offered when the wait has become long. */
  onGiveUp?: () => void
}

/** Stands in the place of what the server is asked for. */
export const Busy = ({ text, onGiveUp }: BusyProps) => {
  const { applyStyle, getColor } = useTheme()
  return (
    <Box>
      <BusySpinner color={getColor('text-brand-500')} size={56} testID="loading-spinner" />
      <Body role="status" style={applyStyle('mt-4 px-4 text-center')}>
        {text}
      </Body>
      {onGiveUp && <WayBack onPress={onGiveUp} />}
    </Box>
  )
}
