/*
 * Connects `DatabaseField` to the form around it. The database's id comes from the field's
 * properties, and the records come from the device or the server. A choice goes to `ready.records`
 * along with a way to find the full record, and the value shown is read back from there.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'

import { useOffline, useOfflineForms } from '@/offline'

import { asText } from '../../../values'
import { useFailureNotice } from '../../form/failures'
import { useFormRenderer } from '../../form/FormRendererProvider'
import type { FieldInputProps } from '../contract'
import { DatabaseField } from './DatabaseField'
import { eitherSource, keptDatabase, serverDatabase } from './DatabaseSource'
import { getEntryIdFromValue } from './databaseValue'

/** A record of a database, whose columns fill the fields of the form that are named like them. */
export const DatabaseFormField = observer((input: FieldInputProps) => {
  const { field, readOnly, hasError, label, path } = input
  const databaseId = Number(field.properties['database-form-actual-id'])
  const { request, ready } = useFormRenderer()
  const tellFailure = useFailureNotice()
  const [offline, copies] = [useOffline(), useOfflineForms()]
  // Built once, but the function is asked on each request, so going offline takes effect without a
  // new source.
  const [source] = useState(() =>
    eitherSource(
      keptDatabase(databaseId, copies),
      serverDatabase(databaseId, offline),
      () => request.isOfflineEntry || offline.isOfflineMode,
    ),
  )
  // Failures end here as a notice, so the caller needn't wait for the promise. Until `ready` is
  // there, a choice is dropped.
  const choose = async (value: string) => {
    const choice = { value, id: getEntryIdFromValue(value), path }
    try {
      await ready?.records.choose(choice, (id) => source.findRecord(id))
    } catch (error) {
      tellFailure(error)
    }
  }
  return (
    <DatabaseField
      aria-label={label}
      hasError={hasError}
      readOnly={readOnly}
      source={source}
      value={ready?.records.chosenAt(path) ?? asText(input.value)}
      onChange={(chosen) => void choose(chosen)}
    />
  )
})
