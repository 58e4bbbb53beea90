import { useRef } from 'react'

import { useNotice } from '@/components'
import { useTranslation } from '@/i18n'
import { navigationRef } from '@/navigation'
import { useOfflineQueue } from '@/offline'
import { dialogs } from '@/platform/dialogs'
import { useAccounts, useAuth } from '@/session'

/** `choose` picks the account that is to sign in next. */
interface Leaving {
  forgetsPin?: boolean
  choose?: () => void
  isNewAccount?: boolean
}

/**
 * Signs out and shows nothing but the way in: whatever else was open belongs to the account. Whoever leaves entries behind
 * that wait for the server learns first what becomes of them. The notice is to be drawn beside the screen's frame.
 */
export function useLeaveAccount() {
  const accounts = useAccounts()
  const auth = useAuth()
  const queue = useOfflineQueue()
  const { t } = useTranslation()
  const { notice, show } = useNotice(5000)
  const isLeaving = useRef(false)

  const leave = async ({ forgetsPin, choose, isNewAccount }: Leaving) => {
    if (isLeaving.current) return
    isLeaving.current = true
    show(t(`screens.switch-account.${forgetsPin ? 'logging-out' : 'switching-accounts'}`), 'success')
    await auth.leave(forgetsPin)
    choose?.()
    const names = new Set([accounts.signInScreen, ...(isNewAccount ? ['Login'] : [])])
    navigationRef.reset({ routes: Array.from(names, (name) => ({ name })) })
  }

  const leaveAccount = (next: Leaving) => {
    const { heldBack, unsent } = queue
    if (unsent.length === 0) return void leave(next)
    const name = accounts.currentAccount?.username
    return dialogs.alert(
      t('screens.switch-account.unsent-title', { count: unsent.length }),
      [
        ...(heldBack.length < unsent.length ? [t('screens.switch-account.unsent-message', { name })] : []),
        ...(heldBack.length > 0 ? [t('screens.switch-account.refused-message')] : []),
      ].join('\n\n'),
      [
        { style: 'cancel', text: t('screens.switch-account.cancel') },
        { onPress: () => void leave(next), text: t('screens.switch-account.sign-out') },
      ],
    )
  }
  return { leaveAccount, notice }
}
