import { type CellCoords, escapedName, type RowErrors } from '@/forms/engine'
import type { Translate } from '@/i18n'

import { cellPath } from './fieldPath'
import type { TouchedMark } from './FormState'

interface ErrorSource {
  form: {
    touched: { get: (key: string) => TouchedMark | undefined }
    showsAllErrors?: boolean
    /** By form key. */
    errors: { get: (key: string) => unknown }
  }
  /** The field's plain name. */
  name: string
  isTable?: boolean | null | undefined
  multiRowsFieldError: RowErrors
  coords?: CellCoords | undefined
  t: Translate
}

/** What is wrong with a field or with one cell; nothing until the user has been there, or a save was refused. */
export function getError({ form, name, isTable, multiRowsFieldError, coords, t }: ErrorSource) {
  const key = escapedName(name)
  const mark = form.touched.get(key)
  const isTouched = isTable && coords && Array.isArray(mark) ? mark.includes(coords.row) : mark !== undefined
  const error = (isTouched || form.showsAllErrors) && form.errors.get(key)
  if (!error) return undefined
  if (isTable && !(coords && failingRows(multiRowsFieldError, name, coords))) return undefined
  return typeof error === 'string' ? error : t('screens.form.error-generic', { fieldName: name })
}

function failingRows(rowErrors: RowErrors, name: string, { row, subrow }: CellCoords) {
  return subrow === undefined
    ? rowErrors.get(name)?.includes(row + 1)
    : rowErrors.get(cellPath(name, row))?.includes(subrow + 1)
}
