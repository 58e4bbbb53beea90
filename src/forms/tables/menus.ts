import { type CellCoords, type Field, fieldType, type FormItemType, isEmpty } from '@/forms/engine'
import { asText, cellPath, fieldValue2TextConverter, withPoints } from '@/forms/entry'
import { clipboard } from '@/platform/clipboard'

import type { OpenValues } from './FormCell'
import { clear, deleteRow, fillDown, isCalculated, isEnterable, type RowPlace } from './rows'
import type { MenuEntry } from './TableMenu'

const PASTEABLE = new Set<string | undefined>([
  'Number',
  'Whole Number',
  'Positive Number',
  'Positive Whole Number',
  'Single Line Text',
  'Paragraph Text',
] satisfies FormItemType[])

/** Their values are no texts, or long lists of names. */
const NOT_COPYABLE = new Set<string | undefined>([
  'Database',
  'Search List',
  'Image',
  'Document',
  'Documents',
  'Wet Signature',
] satisfies FormItemType[])

/** Of a cell that only names its row. */
export const nameMenu = (name: string): readonly MenuEntry[] => [{ text: 'Copy', run: () => clipboard.write(name) }]

/** `isLocked` tells that nothing in the cell's row can be changed. */
export function cellMenu(
  { form, viewModel }: OpenValues,
  field: Field,
  coords: CellCoords,
  isLocked: boolean,
): readonly MenuEntry[] {
  const { t } = viewModel.i18n
  const { formItemType, properties } = field
  const path = cellPath(field.safeName, coords.row, coords.subrow)
  const value = form.valueAt(path)
  const isEditable = !isLocked && field.canBeEntered && !field.entryIsRestricted
  const isPasteable = isEditable && PASTEABLE.has(formItemType)
  const holds = fieldType(formItemType)?.holds
  const isNumber = holds === 'number' || holds === 'wholeNumber'
  const canChange = isEditable && !isCalculated(field)

  const entries: MenuEntry[] = []
  if (!isEmpty(value) && !NOT_COPYABLE.has(formItemType)) {
    const text = isPasteable ? asText(value) : fieldValue2TextConverter({ value, formItemType, properties })
    entries.push({ text: t('components.table-tooltip.copy'), run: () => clipboard.write(text) })
  }
  if (isPasteable) {
    entries.push({
      text: t('components.table-tooltip.paste'),
      async run() {
        const text = await clipboard.read()
        if (text) form.handleChange(path, isNumber ? withPoints(text) : text)
      },
    })
  }
  if (canChange) {
    entries.push({
      text: t('components.table-tooltip.fill-down'),
      icon: 'elevator-down',
      run: () => fillDown(form, [field], coords),
    })
  }
  if (canChange && !isEmpty(value)) {
    entries.push({
      text: t('components.table-tooltip.clear'),
      icon: 'backspace',
      isDangerous: true,
      run: () => clear(form, [field], coords),
    })
  }
  return entries
}

interface RowMenuSettings {
  /** The columns that the grid shows. */
  fields: readonly Field[]
  canFillDown: boolean
  canDelete: boolean
  onDelete?: () => void
}

export function rowMenu(
  { form, viewModel }: OpenValues,
  place: RowPlace,
  { fields, canFillDown, canDelete, onDelete }: RowMenuSettings,
): readonly MenuEntry[] {
  const { t } = viewModel.i18n
  const [first] = fields
  if (!first) return []
  const { row, subrow } = place
  const rowNumber = subrow === undefined ? row + 1 : `${row + 1}.${subrow + 1}`
  const enterable = fields.filter(isEnterable)
  // Those that the grid leaves out as well.
  const columns = viewModel.selectedForm.tables.find((table) => table.fields.includes(first))?.fields ?? []
  return [
    { text: t('components.table-tooltip.row', { rowNumber }) },
    ...(canFillDown
      ? [
          {
            text: t('components.table-tooltip.fill-down-row'),
            icon: 'elevator-down' as const,
            run: () => fillDown(form, enterable, place),
          },
        ]
      : []),
    {
      text: t('components.table-tooltip.clear'),
      icon: 'backspace',
      isDangerous: true,
      run: () => clear(form, enterable, place),
    },
    ...(canDelete
      ? [
          {
            text: t('components.table-tooltip.delete'),
            icon: 'delete' as const,
            isDangerous: true,
            run() {
              deleteRow(form, columns, place)
              onDelete?.()
            },
          },
        ]
      : []),
  ]
}

/** The rows that a table starts with stay. */
export function rowCanBeDeleted(settings: Field['properties'], row: number) {
  return settings['table-delete-rows'] !== 'No' && row >= (Number(settings['table-rows']) || 0)
}
