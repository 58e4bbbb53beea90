/*
 * Shows the text that calculatedText makes of a field's value, in a box that takes no input, with
 * a sign at its right end for the state of the calculations. Where that text is empty,
 * FormulaProblem gets the field's name and stands below the box.
 */
import { observer } from 'mobx-react-lite'
import { View } from 'react-native'

import { Body, BusySpinner, Icon } from '@/components'
import { useAccounts } from '@/session'
import { useTheme } from '@/theme'

import { useCalculations } from '../../calculations'
import { calculatedText } from './calculatedText'
import type { FieldInputProps } from './contract'
import { FormulaProblem } from './FormulaProblem'

/** A value that is worked out and can't be entered. */
export const CalculationField = observer(({ field, value, translatedOptions }: FieldInputProps) => {
  const { formItemType, properties } = field
  const { applyStyle, getColor } = useTheme()
  const dateFormat = useAccounts().currentAccount?.preferredDateFormat
  const text = calculatedText({ value, formItemType, properties, translatedOptions, dateFormat })
  return (
    <>
      <View style={applyStyle('flex-row items-center min-h-12 px-3 py-3 rounded-md bg-accent-900')}>
        <Body style={applyStyle('flex-1 mr-3')}>{text}</Body>
        <EngineSign color={getColor('text-grayscale-500')} />
      </View>
      {!text && <FormulaProblem fieldName={field.name} />}
    </>
  )
})

const SIGN_SIZE = 20

/**
 * Reads isCalculating in an observer of its own, so the start and end of a calculation redraw the
 * sign and not the text beside it.
 */
const EngineSign = observer(({ color }: { color: string }) =>
  useCalculations().isCalculating ? (
    <BusySpinner size={SIGN_SIZE} />
  ) : (
    <Icon color={color} name="function-variant" size={SIGN_SIZE} />
  ),
)
