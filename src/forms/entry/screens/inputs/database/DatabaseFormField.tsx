import { useState } from 'react'

import { useOffline, useOfflineForms } from '@/offline'

import { asText } from '../../../values'
import { useFormRenderer } from '../../form/FormRendererProvider'
import type { FieldInputProps } from '../contract'
import { DatabaseField } from './DatabaseField'
import { eitherSource, keptDatabase, serverDatabase } from './DatabaseSource'
import { useDatabaseFieldChange } from './useDatabaseFieldChange'

/** A record of a database, whose columns fill the fields of the form that are named like them. */
export const DatabaseFormField = (input: FieldInputProps) => {
  const { field, value, readOnly, hasError, label } = input
  const databaseId = Number(field.properties['database-form-actual-id'])
  const { request } = useFormRenderer()
  const [offline, copies] = [useOffline(), useOfflineForms()]
  const [source] = useState(() =>
    eitherSource(
      keptDatabase(databaseId, copies),
      serverDatabase(databaseId, offline),
      () => request.isOfflineEntry || offline.isOfflineMode,
    ),
  )
  const choose = useDatabaseFieldChange(input, source)
  return (
    <DatabaseField
      aria-label={label}
      hasError={hasError}
      readOnly={readOnly}
      source={source}
      value={asText(value)}
      onChange={(chosen) => void choose(chosen)}
    />
  )
}
