/*
 * Shows the accounts that aren't active in a bottom sheet and switches to the one chosen. The
 * store supplies the list, and the observer wrapper renders it anew when the observed accounts
 * change.
 */
import type { BottomSheetModal } from '@gorhom/bottom-sheet'
import { observer } from 'mobx-react-lite'
import type { RefObject } from 'react'

import { BottomSheet } from '@/components'
import { useTranslation } from '@/i18n'

import { useAccounts } from '../../AccountsProvider'
import { AccountList } from './AccountList'

interface SwitchAccountSheetProps {
  sheetRef: RefObject<BottomSheetModal | null>
  onAdd: () => void
}

/** The other accounts that this device knows. */
export const SwitchAccountSheet = observer(({ sheetRef, onAdd }: SwitchAccountSheetProps) => {
  const store = useAccounts()
  const { t } = useTranslation()

  const choose = (id: number) => {
    store.switchAccount(id)
    // Closes without waiting for anything that switchAccount may still be doing. A ref that holds
    // no sheet is passed over.
    sheetRef.current?.close()
  }

  return (
    <BottomSheet bottomSheetRef={sheetRef} title={t('screens.last-login.switch-account')}>
      <AccountList
        accounts={store.accounts.filter(({ active }) => !active)}
        action={t('screens.last-login.switch')}
        onAdd={onAdd}
        onChoose={choose}
      />
    </BottomSheet>
  )
})
