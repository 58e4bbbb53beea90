import { useRef } from 'react'

import { IUserDefinedDatabaseService } from '@/api'
import { useOffline, useOfflineForms } from '@/offline'

import { fillFromRecord } from '../../open/fillFromRecord'
import { useFormState } from '../../values'
import { useFailureNotice } from '../form/failures'
import { useFormRenderer } from '../form/FormRendererProvider'
import type { FieldInputProps } from './contract'

/** For a field whose value is a record of a database: takes the choice and what the record says into the form. */
export function useDatabaseFieldChange({ coords, onChange }: FieldInputProps) {
  const form = useFormState()
  const { viewModel, request } = useFormRenderer()
  const offline = useOffline()
  const offlineForms = useOfflineForms()
  const tellFailure = useFailureNotice()
  const newest = useRef('')

  /** The value is the record's id, "|", its text and "|". */
  return async (value: string, databaseId: number) => {
    newest.current = value
    const id = Number.parseInt(value, 10)
    const findRecord = () => {
      const isKept = request.isOfflineEntry || offline.isOfflineMode
      return isKept ? offlineForms.getDatabaseRecordById(databaseId, id) : IUserDefinedDatabaseService.findById(id)
    }
    try {
      const record = await findRecord()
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
