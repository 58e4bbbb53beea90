import { observer } from 'mobx-react-lite'
import { type RefObject, useMemo } from 'react'

import type { BottomSheetModal } from '@/components'
import { useGroups } from '@/groups'
import { useTranslation } from '@/i18n'

import { Checklist } from './Checklist'
import { ChecklistSheet } from './ChecklistSheet'

interface AthleteSelectSheetProps {
  bottomSheetRef: RefObject<BottomSheetModal | null>
  /** Without it everybody is chosen. */
  initialSelection?: readonly number[] | undefined
  /** Told the ids of all that are chosen. */
  onPressSave: (athleteIds: number[]) => void
}

/** Where the user picks among the athletes of the current group. */
export const AthleteSelectSheet = observer(
  ({ bottomSheetRef, initialSelection, onPressSave }: AthleteSelectSheetProps) => {
    const { t } = useTranslation()
    const { athletesInCurrentGroup, currentGroup } = useGroups()
    const title = currentGroup?.name ?? ''
    const checklist = useMemo(() => {
      const items = (athletesInCurrentGroup ?? []).map(({ id, firstName, lastName }) => ({
        id: String(id),
        name: `${firstName ?? ''} ${lastName ?? ''}`,
      }))
      return new Checklist([{ title, items }], initialSelection?.map(String) ?? items.map(({ id }) => id))
    }, [athletesInCurrentGroup, initialSelection, title])
    return (
      <ChecklistSheet
        bottomSheetRef={bottomSheetRef}
        canApply={checklist.tickedItems.length > 0}
        checklist={checklist}
        searchPlaceholder={t('screens.create-report.search-people')}
        title={t('screens.create-report.select-people')}
        onApply={() => onPressSave(checklist.tickedItems.map(({ id }) => Number(id)))}
      />
    )
  },
)
