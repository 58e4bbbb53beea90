import { type CellCoords, type Field, type FormItemType, isEmpty } from '@/forms/engine'
import { asText, cellPath, enteredText, fieldValue2TextConverter } from '@/forms/entry'
import { clipboard } from '@/platform/clipboard'

import type { OpenValues } from './FormCell'
import { clear, deleteRow, fillDown, isEnterable, isOpenToUser, type RowPlace, tableOf } from './rows'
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
  // Written later, what is still being typed would take the place of what is pasted.
  form.flush()
  const path = cellPath(field.safeName, coords.row, coords.subrow)
  const value = form.valueAt(path)
  const isFilled = !isEmpty(value)
  const isPasteable = !isLocked && isOpenToUser(field) && PASTEABLE.has(formItemType)
  const canChange = !isLocked && isEnterable(field)

  return offered([
    isFilled &&
      !NOT_COPYABLE.has(formItemType) && {
        text: t('components.table-tooltip.copy'),
        // What can be pasted again is copied as the form holds it.
        run: () =>
          clipboard.write(isPasteable ? asText(value) : fieldValue2TextConverter({ value, formItemType, properties })),
      },
    isPasteable && {
      text: t('components.table-tooltip.paste'),
      run: async () => {
        const text = await clipboard.read()
        if (text) form.handleChange(path, enteredText(text, formItemType))
      },
    },
    canChange && {
      text: t('components.table-tooltip.fill-down'),
      icon: 'elevator-down',
      run: () => fillDown(form, [field], coords),
    },
    canChange &&
      isFilled && {
        text: t('components.table-tooltip.clear'),
        icon: 'backspace',
        isDangerous: true,
        run: () => clear(form, [field], coords),
      },
  ])
}

const offered = (entries: readonly (MenuEntry | false)[]) => entries.filter((entry) => entry !== false)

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
  const { row, subrow } = place
  const enterable = fields.filter(isEnterable)
  return offered([
    {
      text: t('components.table-tooltip.row', {
        rowNumber: subrow === undefined ? row + 1 : `${row + 1}.${subrow + 1}`,
      }),
    },
    canFillDown && {
      text: t('components.table-tooltip.fill-down-row'),
      icon: 'elevator-down',
      run: () => fillDown(form, enterable, place),
    },
    {
      text: t('components.table-tooltip.clear'),
      icon: 'backspace',
      isDangerous: true,
      run: () => clear(form, enterable, place),
    },
    canDelete && {
      text: t('components.table-tooltip.delete'),
      icon: 'delete',
      isDangerous: true,
      run: () => {
        const table = tableOf(viewModel, fields)
        if (table) deleteRow(form, table, place)
        onDelete?.()
      },
    },
  ])
}

/** The rows that a table starts with stay. */
export function rowCanBeDeleted(settings: Field['properties'], row: number) {
  return settings['table-delete-rows'] !== 'No' && row >= (Number(settings['table-rows']) || 0)
}
