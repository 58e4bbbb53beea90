import { useCallback, useState } from 'react'

import type { Field } from '@/forms/engine'
import { useWayBack } from '@/forms/entry'
import { useAppNavigation } from '@/navigation'
import type { UnfinishedKey } from '@/storage'

/**
 * Whether the field's full table is open, and with which record. It opens again for whoever left it for a record. `goOn` opens
 * a new record that was left unfinished.
 */
export function useFullTable(field: Field, goOn?: (unfinishedKey: UnfinishedKey) => void) {
  const navigation = useAppNavigation()
  const [openTable, setOpenTable] = useState<{ recordId?: number | undefined } | null>(null)
  useWayBack(({ fieldName, recordId, openModal, unfinishedKey }) => {
    if (fieldName !== field.name) return
    navigation.setParams({ navigateToField: undefined })
    if (unfinishedKey) goOn?.(unfinishedKey)
    else if (openModal) setOpenTable({ recordId })
  })
  return {
    openTable,
    open: useCallback((recordId?: number) => setOpenTable({ recordId }), []),
    close: () => setOpenTable(null),
  }
}
