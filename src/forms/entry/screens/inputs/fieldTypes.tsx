/*
 * Decides which component draws a field, by two routes: a table from the field's type to its
 * input, and a list of tests for fields that a property or flag marks as something else. A line of
 * the table is either a component that takes the `FieldInputProps` as they are, or a small
 * function that turns them into the properties of a general control, mostly through
 * `controlProps`. These functions are made once, with the module. Made during a render, each would
 * be a new component to React, which would then mount the input afresh and lose its state.
 */
import { BodyAreaField, OSICSField, OSIICSDatabase } from '@/body/screens'
import { Dropdown, MultiSelect, RadioButtonSelect } from '@/components'
import { EmbeddedDashboard, EmbeddedEvent, EmbeddedReport } from '@/forms/embedded/screens'
import type { Field, FormFieldType } from '@/forms/engine'

import { asText } from '../../values'
import { AthleteSelectionField } from './athletes/AthleteSelectionField'
import { BleInputField } from './BleInputField'
import { CalculationField } from './CalculationField'
import { DatabaseFormField } from './database/DatabaseFormField'
import { DateField } from './DateField'
import { DurationField } from './DurationField'
import { ExternalVideoField } from './ExternalVideoField'
import { FileUploadField } from './files/FileUploadField'
import { NumberField } from './NumberField'
import { SignatureField } from './signature/SignatureField'
import { SliderField } from './SliderField'
import { TickField } from './TickField'
import { TimeField } from './TimeField'
import { TypedInput } from './TypedInput'
import type { FieldInput, FieldInputProps } from './contract'

/** For controls that know no fields. */
const controlProps = ({ label, value, onChange, readOnly, hasError }: FieldInputProps) => ({
  'aria-label': label,
  value: asText(value),
  onChange,
  readOnly,
  hasError,
})

/**
 * The input of every type of field. A line names a component that takes the `FieldInputProps`, or translates them for one
 * with properties of its own.
 */
export const FIELD_TYPE_COMPONENTS: Readonly<Record<FormFieldType, FieldInput>> = {
  'Single Line Text': (input) => <TypedInput input={input} />,
  'Paragraph Text': (input) => <TypedInput multiline input={input} />,
  Number: NumberField,
  'Positive Number': NumberField,
  'Whole Number': NumberField,
  'Positive Whole Number': NumberField,
  Duration: DurationField,
  Date: DateField,
  Time: TimeField,

  'Single Selection': (input) => (
    <RadioButtonSelect {...controlProps(input)} translatedOptions={input.translatedOptions} />
  ),
  'True / False': (input) => <RadioButtonSelect {...controlProps(input)} type="True / False" />,
  'Yes / No': (input) => <RadioButtonSelect {...controlProps(input)} type="Yes / No" />,
  'Multiple Selection': (input) => <MultiSelect {...controlProps(input)} translatedOptions={input.translatedOptions} />,
  // The value arrives as text through `controlProps`, which leaves out the field's name as the
  // other controls that use it here do without one. The translated options go in as `options`,
  // where `RadioButtonSelect` and `MultiSelect` call them `translatedOptions`. A 'Search List' is
  // the same control with `showFilter` added, so a change to one of the two lines usually belongs
  // in the other as well.
  Dropdown: (input) => <Dropdown {...controlProps(input)} name={input.field.name} options={input.translatedOptions} />,
  'Search List': (input) => (
    <Dropdown {...controlProps(input)} showFilter name={input.field.name} options={input.translatedOptions} />
  ),
  Slider: SliderField,
  Tick: TickField,

  Database: DatabaseFormField,
  'Single Athlete': AthleteSelectionField,
  'Multiple Athletes': (input) => <AthleteSelectionField multiple {...input} />,
  Document: FileUploadField,
  Documents: FileUploadField,
  Image: FileUploadField,
  'External Video': ExternalVideoField,
  'Wet Signature': SignatureField,
  'Body Area': BodyAreaField,
  'Simple Body Area': BodyAreaField,
  'Body Area Summary': BodyAreaField,
  'OSICS Injury Diagram': OSICSField,
  'OSICS Diagram with Medical': OSICSField,
  'OSICS Medical Diagram': OSICSField,
  'OSICS Illness Diagram': OSICSField,
  'OSIICS version 13 Diagram': OSIICSDatabase,

  'Related Event Summary': (input) => (
    <TypedInput readOnly input={input} multiline={input.field.properties.concatenate === 'True'} />
  ),
  Calculation: CalculationField,
  'Text Calculation': CalculationField,
  'Option Calculation': CalculationField,
  'Duration Calculation': CalculationField,
  'Date Calculation': CalculationField,
  'Time Calculation': CalculationField,
  'Time Difference Calculation': CalculationField,
  'Age Calculation': CalculationField,
  'Table Calculation': CalculationField,
  'Table Text Calculation': CalculationField,
  'Table Option Calculation': CalculationField,
  'Table Date Calculation': CalculationField,
  'History Calculation': CalculationField,
  'History Text Calculation': CalculationField,
  'Historical Date Calculation': CalculationField,
  Average: CalculationField,
  Sum: CalculationField,
  Minimum: CalculationField,
  Maximum: CalculationField,
  'Linked Value': CalculationField,
  'Linked Text': CalculationField,
  'Linked Option': CalculationField,
  'Linked Date': CalculationField,
  'Linked Time': CalculationField,
  'Profile Linked Value': CalculationField,
  'Profile Linked Text': CalculationField,
  'Profile Linked Option': CalculationField,
  'Profile Linked Date': CalculationField,
  'Personal Details': CalculationField,
  'Entered By': CalculationField,
  'Entered On': CalculationField,
}

/**
 * Pairs a test with the input to use where it holds. The order in the list matters as soon as two
 * tests hold: a field that is an embedded event and also has the Bluetooth property gets
 * `EmbeddedEvent`, because that line comes first.
 */
interface SpecialInput {
  /**
   * Looks at the field's definition alone, not at its value, so what the user enters has no say in
   * the choice. The Bluetooth test takes a non-empty text as a yes, whereas 'Related Event
   * Summary' above wants exactly 'True' before it shows several lines.
   */
  isFor: (field: Field) => boolean
  /**
   * Gets the same properties as an input from the table, so one can stand in for the other without
   * the caller knowing which it has.
   */
  Input: FieldInput
}

/** The inputs of fields that are more than their type says. The first that fits counts. */
export const SPECIAL_INPUTS: readonly SpecialInput[] = [
  { isFor: (field) => field.isEmbeddedEvent, Input: EmbeddedEvent },
  { isFor: (field) => field.isEmbeddedReport, Input: EmbeddedReport },
  { isFor: (field) => field.isEmbeddedDashboard, Input: EmbeddedDashboard },
  { isFor: ({ properties }) => Boolean(properties['bluetooth-device-bluetooth-input']), Input: BleInputField },
]
