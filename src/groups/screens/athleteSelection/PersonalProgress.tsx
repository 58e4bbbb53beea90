import { observer } from 'mobx-react-lite'

import { ExpectedEntryBadge } from '@/kiosk/screens'

import type { AthleteSelection } from '../../AthleteSelection'

/** How many of the entries that the form expects somebody has made; nothing where it expects none. */
export const PersonalProgress = observer(({ selection, id }: { selection: AthleteSelection; id: number }) => {
  if (!selection.rule) return null
  return <ExpectedEntryBadge completedCount={selection.completedOf(id)} expectedTotal={selection.rule.quantity} />
})
