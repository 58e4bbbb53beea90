import { format } from 'date-fns'
import { observer } from 'mobx-react-lite'
import { type StyleProp, View, type ViewStyle } from 'react-native'

import { Dialog, Icon } from '@/components'
import { useTheme } from '@/theme'

import { useFormState } from '../../values'

interface EntryDateTimeProps {
  disabled?: boolean
  style?: StyleProp<ViewStyle>
}

/** When the entry starts and ends. */
export const EntryDateTime = observer(({ disabled = false, style }: EntryDateTimeProps) => {
  const { applyStyle } = useTheme()
  const { __startTime, __finishTime } = useFormState().values
  return (
    <View style={[applyStyle('flex-row items-center p-4 rounded-md bg-accent-700'), style]}>
      <Icon name="calendar-blank" />
      <Dialog style={applyStyle('flex-1 ml-3')}>
        {`${format(__startTime, 'P')}, ${format(__startTime, 'p')} - ${format(__finishTime, 'p')}`}
      </Dialog>
      {disabled && <Icon name="lock-outline" />}
    </View>
  )
})
