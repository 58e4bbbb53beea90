import { observer } from 'mobx-react-lite'
import { type PropsWithChildren, useCallback, useMemo, useRef } from 'react'
import { View } from 'react-native'

import { FieldErrorText, Icon, Label, Touchable } from '@/components'
import { CALCULATION_FIELD_TYPES, type EventValue, HISTORICAL_CALCULATION_FIELD_TYPES } from '@/forms/engine'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { createTranslatorFunction } from '../../createTranslatorFunction'
import type { FieldItem } from '../../items'
import { decidingField, getConditionaloptions, getError, getPerformanceStandardColor, useFormState } from '../../values'
import type { FieldInputProps } from '../inputs/contract'
import { FieldRenderer } from '../inputs/FieldRenderer'
import { labelText } from '../inputs/labelText'
import { FormInstructions } from './FormInstructions'
import { useFormRenderer } from './FormRendererProvider'

type FieldProps = Omit<FieldItem, 'key'> &
  Partial<Pick<FieldInputProps, 'location' | 'coords' | 'autoFocus' | 'isBottomSheet'>>

const FILLED_BY_ITSELF = new Set<string | undefined>([
  ...CALCULATION_FIELD_TYPES,
  ...HISTORICAL_CALCULATION_FIELD_TYPES,
  'Related Event Summary',
])

/** A field of an open form: its label, its input and what is wrong with it. */
export const Field = observer((field: FieldProps) => {
  const { name, safeName, formItemType, isTable, canBeEntered, entryIsRestricted, coords } = field
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { viewModel } = useFormRenderer()
  const form = useFormState()
  const translatedOptions = useOfferedOptions(field)

  const value = form.valueAt(safeName)
  const multiRowsFieldError = viewModel?.multiRowsFieldError ?? NO_ROW_ERRORS
  const { errors, touched } = form
  const error = getError({ touched, errors, name, isTable, multiRowsFieldError, coords, t })
  const performanceStandardRule = viewModel?.performanceStandardRules[name]
  const barColor = !error && getPerformanceStandardColor({ formItemType, performanceStandardRule, value })
  const isLocked = field.readOnly || !canBeEntered

  const onChange = useCallback((next: EventValue) => form.handleChange(safeName, next), [form, safeName])

  return (
    <View style={applyStyle('py-2')} testID={`form.field.${name}`}>
      {barColor && (
        <View style={[applyStyle('absolute -left-3 top-2 bottom-2 w-1 rounded-full'), { backgroundColor: barColor }]} />
      )}
      {formItemType !== 'Tick' && <FieldLabel field={field} />}
      <LockNotice isOn={isLocked || FILLED_BY_ITSELF.has(formItemType)}>
        <FieldRenderer
          {...field}
          hasError={Boolean(error)}
          multiRowsFieldError={multiRowsFieldError}
          onChange={onChange}
          performanceStandardRule={performanceStandardRule}
          readOnly={isLocked || entryIsRestricted}
          translatedOptions={translatedOptions}
          value={value}
        />
      </LockNotice>
      <FieldErrorText error={error} />
    </View>
  )
})

const NO_ROW_ERRORS: FieldInputProps['multiRowsFieldError'] = new Map()

const FieldLabel = ({ field }: { field: FieldProps }) => {
  const { applyStyle, getColor } = useTheme()
  const isLinked = field.isEmbedded || field.formItemType === 'Related Event Summary'
  return (
    <>
      <View style={applyStyle('flex-row justify-between mb-2')}>
        <Label style={applyStyle('flex-1')}>{labelText(field)}</Label>
        {isLinked && <Icon color={getColor('text-grayscale-400')} name="link" size={20} />}
      </View>
      {field.translationInstructions && <FormInstructions instructions={field.translationInstructions} />}
    </>
  )
}

/** Tells once why nothing happens when a field that can't be changed is pressed. */
const LockNotice = ({ isOn, children }: PropsWithChildren<{ isOn: boolean }>) => {
  const openForm = useFormRenderer()
  const hasShown = useRef(false)
  if (!isOn) return children
  const show = () => {
    if (hasShown.current) return
    hasShown.current = true
    openForm.setShowLockedFieldToastie(true)
  }
  return (
    <Touchable accessible={false} activeOpacity={1} focusable={false} onPress={show} role="none">
      {children}
    </Touchable>
  )
}

/** The options that can be chosen now, in the user's language. Some follow what another field holds. */
function useOfferedOptions(field: FieldProps) {
  const { options, properties, isConditionalQuestion, parsedConditionalOptions, isTable, coords } = field
  const { viewModel } = useFormRenderer()
  const { values } = useFormState()
  const targetField = useMemo(
    () => decidingField(properties, viewModel?.selectedForm.formFields ?? []),
    [properties, viewModel],
  )
  const offered = isConditionalQuestion
    ? getConditionaloptions({ targetField, values, conditionals: parsedConditionalOptions, isTable, coords })
    : options

  const { convertOptionToTranslationKey } = field
  return useMemo(() => {
    const translate = createTranslatorFunction(viewModel?.i18n)
    return offered?.map((value) => ({ value, label: translate(convertOptionToTranslationKey(value)) }))
  }, [convertOptionToTranslationKey, offered, viewModel])
}
