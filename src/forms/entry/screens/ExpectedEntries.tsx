import { observer } from 'mobx-react-lite'

import { useGroups } from '@/groups'
import { useKioskMode } from '@/kiosk'
import { ExpectedEntryBadge } from '@/kiosk/screens'
import { useSettings } from '@/settings'
import { useTheme } from '@/theme'

import { expectedEntriesOf } from '../lists'

/** For the card of a form at a kiosk: how many of the team have made the entries that are expected of them. */
export const ExpectedEntries = observer(({ formId }: { formId: number }) => {
  const { applyStyle } = useTheme()
  const rules = useSettings().settings.account.kioskExpectedEntryRules
  const [{ expectedEntriesData: progress }, { athletesInCurrentGroup }] = [useKioskMode(), useGroups()]
  const entries = expectedEntriesOf({ formId, rules, progress, athleteCount: athletesInCurrentGroup?.length ?? 0 })
  if (!entries) return null
  return (
    <ExpectedEntryBadge
      completedCount={entries.completed}
      expectedTotal={entries.total}
      showText
      // Leaves the form's name its room.
      style={applyStyle('mr-3 max-w-28 md:max-w-48')}
    />
  )
})
