import { type CellCoords, type Field, fieldType, isEmpty, type ValueKind } from '@/forms/engine'
import { asText, cellPath, enteredText, fieldValue2TextConverter } from '@/forms/entry'
import { clipboard } from '@/platform/clipboard'

import type { OpenValues } from './FormCell'
import { clear, deleteRow, fillDown, type RowPlace, tableOf } from './rows'
import type { MenuEntry } from './TableMenu'

/** Their values are typed, and so can be pasted. */
const TYPED = new Set<ValueKind | undefined>(['text', 'number', 'wholeNumber'])

/** Their values are no texts. */
const WORDLESS = new Set<ValueKind | undefined>(['record', 'file', 'files', 'image', 'signature'])

/** A name out of a long list is chosen, and never copied. */
const isCopyable = ({ formItemType }: Field) =>
  formItemType !== 'Search List' && !WORDLESS.has(fieldType(formItemType)?.holds)

/** Of a cell that only names its row. */
export const nameMenu = (name: string): readonly MenuEntry[] => [{ text: 'Copy', run: () => clipboard.write(name) }]

interface CellMenuSettings {
  /** Nothing in the cell's row can be changed. */
  isLocked: boolean
  canFillDown: boolean
}

export function cellMenu(
  { form, viewModel }: OpenValues,
  field: Field,
  coords: CellCoords,
  { isLocked, canFillDown }: CellMenuSettings,
): readonly MenuEntry[] {
  const { t } = viewModel.i18n
  const { formItemType, properties } = field
  // Written later, what is still being typed would take the place of what is pasted.
  form.flush()
  const path = cellPath(field.safeName, coords.row, coords.subrow)
  const value = form.valueAt(path)
  const isFilled = !isEmpty(value)
  const canChange = !isLocked && field.isEnterable
  const isPasteable = canChange && TYPED.has(fieldType(formItemType)?.holds)

  return offered([
    isFilled &&
      isCopyable(field) && {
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
    canChange &&
      canFillDown && {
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
  const enterable = fields.filter(({ isEnterable }) => isEnterable)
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
