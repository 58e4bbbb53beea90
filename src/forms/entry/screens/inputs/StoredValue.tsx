import { observer } from 'mobx-react-lite'
import { View } from 'react-native'

import { Body } from '@/components'
import { useTheme } from '@/theme'

import { fieldValue2TextConverter } from '../../values'
import type { FieldInputProps } from './contract'

/** Shows what the entry holds, and changes nothing: for fields whose own input is still to come. */
export const StoredValue = observer(({ field: { formItemType, properties }, value }: FieldInputProps) => {
  const { applyStyle } = useTheme()
  return (
    <View style={applyStyle('min-h-12 justify-center rounded-md px-3 py-3 bg-accent-900')}>
      <Body>{fieldValue2TextConverter({ value, formItemType, properties })}</Body>
    </View>
  )
})
