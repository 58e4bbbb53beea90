/*
 * Joins a field with the state of the open form: it looks up the value and the error, decides
 * whether the field can be changed, and draws the input with its label. A change goes from the
 * input to form.handleChange under the field's path, and comes back as the value of the next
 * render. In a table, coords narrow this down to one cell. Options can depend on the answer to
 * another field; while that is missing, useLockReason is told which field is waited for.
 */
import { observer } from 'mobx-react-lite'
import { type PropsWithChildren, useCallback, useMemo, useRef } from 'react'
import { View } from 'react-native'

import { Icon, LabeledInput, Touchable, useReturn } from '@/components'
import {
  type CellCoords,
  createTranslatorFunction,
  type EventValue,
  type Field as FormField,
  isFilledByItself,
  valueUnder,
} from '@/forms/engine'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import {
  cellPath,
  decidingAnswer,
  decidingField,
  getConditionalOptions,
  getError,
  getPerformanceStandardColor,
  useFormState,
} from '../../values'
import type { FieldInputProps } from '../inputs/contract'
import { FieldRenderer } from '../inputs/FieldRenderer'
import { useIsToBeAnswered } from '../inputs/useIsToBeAnswered'
import { FieldInstructions } from './FieldInstructions'
import { useFormRenderer, useFormTranslator } from './FormRendererProvider'
import { useLockReason } from './useLockReason'

interface FieldProps extends Pick<FieldInputProps, 'location' | 'autoFocus' | 'onNext'> {
  field: FormField
  /** Of one cell, which is edited in place of the whole column. */
  coords?: CellCoords | undefined
  /** What the cell is called, where that already stands above the input. */
  name?: string | undefined
  /**
   * Comes on top of the field's own rules: false doesn't open a field that is closed to the user.
   */
  readOnly?: boolean
}

/** A field of an open form: its label, its input and what is wrong with it. */
export const Field = observer(({ field, coords, name: cellName, readOnly = false, ...place }: FieldProps) => {
  const { name, formItemType } = field
  const { applyStyle, getColor } = useTheme()
  const { t } = useTranslation()
  const openForm = useFormRenderer()
  const { viewModel } = openForm
  const form = useFormState()
  // The cells of a column share its safeName, so without the check for coords each of them would
  // take itself for the wanted field.
  const isWanted = !coords && openForm.wantedField === field.safeName
  const places = useReturn(isWanted, () => openForm.setWantedField(null))
  const fieldLabel = useFormTranslator()(field.translationKeys.name)
  const label = cellName ?? fieldLabel
  const { translatedOptions, missingAnswer } = useOfferedOptions(field, coords)

  // Reading and writing have to use the same path. For a cell it is made of the column, the row
  // and the subrow, otherwise it is the safeName alone.
  const path = coords ? cellPath(field.safeName, coords.row, coords.subrow) : field.safeName
  const value = form.valueAt(path)
  const multiRowsFieldError = viewModel?.multiRowsFieldError ?? NO_ROW_ERRORS
  const error = getError({ form, name, isTable: Boolean(coords), multiRowsFieldError, coords, t })
  const performanceStandardRule = valueUnder(viewModel?.performanceStandardRules, name)
  // An error goes before the colour of a performance standard, so the bar is drawn only beside a
  // value without one.
  const barColor = !error && getPerformanceStandardColor({ formItemType, performanceStandardRule, value })
  // Locks for any reason, while explainsLock below covers fewer. A field with readOnly false and
  // canBeEntered true that isn't filled by itself, but has isOpenToUser false, is locked and yet
  // gets no notice when pressed.
  const isLocked = readOnly || !field.isOpenToUser
  // Nothing explains a policy.
  const explainsLock = readOnly || !field.canBeEntered || isFilledByItself(formItemType)
  const isLinked = field.isEmbedded || formItemType === 'Related Event Summary'
  const lock = useLockReason({ field, readOnly: isLocked, missingAnswer })

  // Stays the same function while the form and the path do, so a new value alone doesn't hand the
  // input another handler.
  const onChange = useCallback((next: EventValue) => form.handleChange(path, next), [form, path])

  // What useLockReason returns is spread last and so wins over the props above it. A Tick hides
  // its label and drops its instructions here, but FieldRenderer still gets the label.
  return (
    <LabeledInput
      aside={isLinked && <Icon color={getColor('text-grayscale-400')} name="link" size={20} />}
      comesIntoView
      error={error}
      hidesLabel={formItemType === 'Tick' || cellName !== undefined}
      instructions={formItemType !== 'Tick' && <FieldInstructions field={field} />}
      isRequired={useIsToBeAnswered(field)}
      label={label}
      places={places}
      style={applyStyle('py-2')}
      testID={`form.field.${name}`}
      {...lock}
    >
      {barColor && (
        <View style={[applyStyle('absolute -left-3 top-2 bottom-2 w-1 rounded-full'), { backgroundColor: barColor }]} />
      )}
      <LockNotice isOn={explainsLock}>
        <FieldRenderer
          coords={coords}
          field={field}
          hasError={Boolean(error)}
          label={label}
          onChange={onChange}
          path={path}
          performanceStandardRule={performanceStandardRule}
          readOnly={isLocked}
          translatedOptions={translatedOptions}
          value={value}
          {...place}
        />
      </LockNotice>
    </LabeledInput>
  )
})

/**
 * Shared by the fields that have no view model yet, so nothing may ever be added to it.
 */
const NO_ROW_ERRORS = new Map<string, readonly number[]>()

/** Tells once why nothing happens when a field that can't be changed is pressed. */
const LockNotice = ({ isOn, children }: PropsWithChildren<{ isOn: boolean }>) => {
  const openForm = useFormRenderer()
  // Held for each field and as long as it is mounted: a second press on the same field stays
  // silent, while another field tells again. No render depends on it, so a ref is enough.
  const hasShown = useRef(false)
  // When isOn changes, the input gets another parent and React mounts it anew, which loses what
  // the input itself holds. What is in the form's values stays.
  if (!isOn) return children
  const show = () => {
    if (hasShown.current) return
    hasShown.current = true
    openForm.setShowLockedFieldToastie(true)
  }
  // The wrapper only catches presses. It is kept out of the focus order and away from screen
  // readers, so that these find the input and not an extra button around it.
  return (
    <Touchable accessible={false} activeOpacity={1} focusable={false} onPress={show} role="none">
      {children}
    </Touchable>
  )
}

/** The options that can be chosen now, in the user's language. Some follow what another field holds. */
function useOfferedOptions(field: FormField, coords: CellCoords | undefined) {
  const { viewModel } = useFormRenderer()
  const { values } = useFormState()
  const targetField = useMemo(
    () => decidingField(field.properties, viewModel?.selectedForm.formFields ?? []),
    [field, viewModel],
  )
  const conditionals = field.parsedConditionalOptions
  // The options of all answers together, each of them once: with x and y for one answer and y and
  // z for another, this gives x, y and z. They are offered where no deciding field is found.
  const always = useMemo(
    () => (conditionals ? [...new Set(Object.values(conditionals).flat())] : field.options),
    [conditionals, field],
  )
  // Where the app doesn't show the field that decides, nobody could choose anything.
  const deciding = { targetField, values, isTable: Boolean(coords), coords }
  // An answer can be there and still lead to no options. This keeps that case apart from a
  // question that nobody has answered yet.
  const isDecided = decidingAnswer(deciding) !== ''
  const offered = conditionals && targetField ? getConditionalOptions({ ...deciding, conditionals }) : always

  const translatedOptions = useMemo(() => {
    const translate = createTranslatorFunction(viewModel?.i18n)
    // One that stands twice is offered once.
    const distinct = offered && [...new Set(offered)]
    // Only the label is translated. The value stays the option as the form defines it, so an
    // answer doesn't depend on the language it was given in.
    return distinct?.map((value) => ({ value, label: translate(field.convertOptionToTranslationKey(value)) }))
  }, [field, offered, viewModel])
  // The field waits only if it has options at all, another field decides about them, none are
  // offered and that field has no answer. Once it is answered the waiting ends, even if the answer
  // brings no options.
  const isWaiting = field.options?.length && targetField && !offered?.length && !isDecided
  return { translatedOptions, missingAnswer: isWaiting ? targetField : undefined }
}
