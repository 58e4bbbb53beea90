import type { FormFieldType } from '@/forms/engine'

import { CalculationField } from './CalculationField'
import { DateField } from './DateField'
import { DropdownField } from './DropdownField'
import { DurationField } from './DurationField'
import { MultiSelectField } from './MultiSelectField'
import { NumberField } from './NumberField'
import { SelectionField } from './SelectionField'
import { SliderField } from './SliderField'
import { StoredValue } from './StoredValue'
import { TextField } from './TextField'
import { TickField } from './TickField'
import { TimeField } from './TimeField'
import type { FieldInput } from './contract'

/** The input of every type of field. */
export const FIELD_TYPE_COMPONENTS: Readonly<Record<FormFieldType, FieldInput>> = {
  'Single Line Text': TextField,
  'Paragraph Text': TextField,
  'Related Event Summary': TextField,
  Number: NumberField,
  'Positive Number': NumberField,
  'Whole Number': NumberField,
  'Positive Whole Number': NumberField,
  Duration: DurationField,
  Slider: SliderField,
  'Single Selection': SelectionField,
  'True / False': SelectionField,
  'Yes / No': SelectionField,
  'Multiple Selection': MultiSelectField,
  Tick: TickField,
  Dropdown: DropdownField,
  'Search List': DropdownField,
  Date: DateField,
  Time: TimeField,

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

  Database: StoredValue,
  'Single Athlete': StoredValue,
  'Multiple Athletes': StoredValue,
  Document: StoredValue,
  Documents: StoredValue,
  Image: StoredValue,
  'External Video': StoredValue,
  'Wet Signature': StoredValue,
  'Body Area': StoredValue,
  'Simple Body Area': StoredValue,
  'Body Area Summary': StoredValue,
  'OSICS Injury Diagram': StoredValue,
  'OSICS Diagram with Medical': StoredValue,
  'OSICS Medical Diagram': StoredValue,
  'OSICS Illness Diagram': StoredValue,
  'OSIICS version 13 Diagram': StoredValue,
}
