import { useCallback, useState } from 'react'

import type { Field } from '@/forms/engine'
import { useWayBack } from '@/forms/entry'
import { type BegunForm, useAppNavigation } from '@/navigation'

/**
 * Whether the field's full table is open, and with which record. It opens again for whoever left it for a record. `goOn` opens
 * a new record that was left unfinished.
 */
export function useFullTable(field: Field, goOn?: (record: BegunForm) => void) {
  const navigation = useAppNavigation()
  const [openTable, setOpenTable] = useState<{ recordId?: number | undefined } | null>(null)
  useWayBack(({ fieldName, recordId, openModal, record }) => {
    if (fieldName !== field.name) return
    navigation.setParams({ navigateToField: undefined })
    if (record) goOn?.(record)
    else if (openModal) setOpenTable({ recordId })
  })
  return {
    openTable,
    open: useCallback((recordId?: number) => setOpenTable({ recordId }), []),
    close: () => setOpenTable(null),
  }
}
