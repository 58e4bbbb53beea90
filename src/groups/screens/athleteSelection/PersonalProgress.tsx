import { observer } from 'mobx-react-lite'

import type { AthleteSelection } from '../../AthleteSelection'
import { ExpectedEntryBadge } from '../ExpectedEntryBadge'

/** How many of the entries that the form expects somebody has made; nothing where it expects none. */
export const PersonalProgress = observer(({ selection, id }: { selection: AthleteSelection; id: number }) => {
  if (!selection.rule) return null
  return <ExpectedEntryBadge completedCount={selection.completedOf(id)} expectedTotal={selection.rule.quantity} />
})
