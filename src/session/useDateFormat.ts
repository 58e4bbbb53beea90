import { toDisplayDateFormat } from '@/forms/engine'

import { useAccounts } from './AccountsProvider'

/** How the site writes dates, for `formatDate`. Without it they are written as is usual where the user is. */
export function useDateFormat() {
  const { preferredDateFormat } = useAccounts().currentAccount ?? {}
  return preferredDateFormat ? toDisplayDateFormat(preferredDateFormat) : undefined
}
