/*
 * Draws the first step of the wizard, in which people are picked from the current group. The group
 * is read from the groups store, while the pick is local state that remembers the group it was
 * made in, so it stops counting as soon as the store has another group. Going on passes the
 * route's params to the form step with `selectedUserIds` added, and dates chosen earlier travel
 * along that way.
 */
import { observer } from 'mobx-react-lite'
import { useRef, useState } from 'react'

import type { GroupAthlete } from '@/api'
import { Body, type BottomSheetModal, DropdownButton, H3, LabeledInput, SimpleListItem } from '@/components'
import { useGroups } from '@/groups'
import { MissingGroup, SwitchGroupSheet } from '@/groups/screens'
import { useTranslation } from '@/i18n'
import { type ScreenProps, useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'
import { maySee, useUser } from '@/session'

import { namesOf } from '../reportSettings'
import { AthleteSelectSheet } from '../sheets/AthleteSelectSheet'
import { WizardStep } from '../wizard/WizardStep'

/**
 * Stands in while the group's people aren't known: no ids result, so the next step stays closed
 * and `WithoutAthletes` takes the place of the picker.
 */
const NOBODY: readonly GroupAthlete[] = []

/** Whom a new report is about. */
export const CreateReportAthleteScreen = observer(({ route: { params } }: ScreenProps<'CreateReportAthlete'>) => {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { isOfflineMode } = useOffline()
  const groups = useGroups()
  const user = useUser()
  // Asked once: a session that ends takes the rights along.
  const [mayChooseGroup] = useState(() => maySee(user, 'groups'))
  const groupSheet = useRef<BottomSheetModal>(null)
  const peopleSheet = useRef<BottomSheetModal>(null)
  const athletes = groups.athletesInCurrentGroup ?? NOBODY
  const groupId = groups.currentGroup?.id
  // Keeps the title blank while groups are being fetched or have failed, because "no group" would
  // then be a claim that nobody can make yet.
  const isMissing = groups.isRefreshingGroups || Boolean(groups.currentGroupFailure)
  // `null` means that nobody has picked yet, which differs from an empty pick: `[]` stays empty
  // and blocks the next step.
  const [choice, setChoice] = useState({ groupId, ids: null as number[] | null })
  // Another group begins with everybody.
  const chosen = choice.groupId === groupId ? choice.ids : null
  // Untouched in a group of 12, this gives 12 ids, and `namesOf` turns them into an empty list
  // because 12 is not less than 12. With 3 picked, those 3 ids are passed on.
  const ids = chosen ?? athletes.map(({ id }) => id)

  // An empty pick must not get through: `namesOf` would return an empty list for it, just as it
  // does for everybody, and the next steps couldn't tell the two apart.
  return (
    <WizardStep
      isNextDisabled={ids.length === 0 || isOfflineMode}
      nextText={t('screens.create-report.next')}
      sheets={
        <>
          {mayChooseGroup && <SwitchGroupSheet switchGroupsSheetRef={groupSheet} />}
          <AthleteSelectSheet
            bottomSheetRef={peopleSheet}
            initialSelection={chosen ?? undefined}
            onPressSave={(picked) => setChoice({ groupId, ids: picked })}
          />
        </>
      }
      step={1}
      onNext={() => navigation.navigate('CreateReportForm', { ...params, selectedUserIds: namesOf(ids, athletes) })}
    >
      <H3>{t('screens.create-report.who-are-you-reporting')}</H3>
      {mayChooseGroup && (
        <LabeledInput label={t('screens.create-report.group-selection')}>
          <SimpleListItem
            leftIconName="folder-outline"
            rightButtonText={isOfflineMode ? undefined : t('screens.create-report.switch')}
            title={groups.currentGroup?.name ?? (isMissing ? '' : t('components.switch-group-sheet.no-group'))}
            type="message"
            onRightButtonPress={() => groupSheet.current?.present()}
          />
        </LabeledInput>
      )}
      {athletes.length > 0 ? (
        <LabeledInput label={t('screens.create-report.people-for-report')}>
          <DropdownButton
            aria-label={t('screens.create-report.select-people')}
            text={`(${ids.length}) ${t('screens.create-report.selected')}`}
            textActive
            onPress={() => peopleSheet.current?.present()}
          />
        </LabeledInput>
      ) : (
        <WithoutAthletes />
      )}
    </WizardStep>
  )
})

/**
 * Tells a group that couldn't be read, or is still being read, from one that has been read and has
 * no people in it.
 */
const WithoutAthletes = observer(() => {
  const { t } = useTranslation()
  const { currentGroupFailure, isRefreshingGroups } = useGroups()
  if (currentGroupFailure || isRefreshingGroups) return <MissingGroup />
  return <Body>{t('components.dropdown.empty-options')}</Body>
})
