import { useRef } from 'react'

import { fillFromRecord } from '../../../open/fillFromRecord'
import { useFormState } from '../../../values'
import { useFailureNotice } from '../../form/failures'
import { useFormRenderer } from '../../form/FormRendererProvider'
import type { FieldInputProps } from '../contract'
import type { DatabaseSource } from './DatabaseSource'
import { getEntryIdFromValue } from './databaseValue'

/** For a field whose value is a record of a database: takes the choice and what the record says into the form. */
export function useDatabaseFieldChange({ coords, onChange }: FieldInputProps, source: DatabaseSource) {
  const form = useFormState()
  const { viewModel } = useFormRenderer()
  const tellFailure = useFailureNotice()
  const newest = useRef('')

  return async (value: string) => {
    newest.current = value
    const id = getEntryIdFromValue(value)
    try {
      const record = await source.findRecord(id)
      if (newest.current !== value) return
      viewModel?.setMostRecentlySelectedDatabaseEntryId(id)
      if (!record?.rows['0']) return
      fillFromRecord(form, record, coords)
      onChange(value)
    } catch (error) {
      tellFailure(error)
    }
  }
}
