/*
 * Shows the entries of one search, a period and a form filter held in component state, and keeps
 * them current while the screen has focus. Asking and showing are separate: `fetchActivity` asks
 * the summary store for the period of the search, and rendering reads whatever the store holds
 * then, narrowed by `matchingEntries`. Saving in the search sheet replaces the search, which makes
 * a new `fetchActivity`, which in turn runs both focus effects again. The first effect asks at
 * once, the second whenever the number of entries waiting in the offline queue changes.
 */
import { useFocusEffect } from '@react-navigation/native'
import { reaction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useCallback, useMemo, useRef, useState } from 'react'

import { useIsFeatureEnabled } from '@/analytics'
import {
  OnlyOnline,
  Badge,
  type BottomSheetModal,
  Busy,
  Card,
  FailedFetch,
  RefreshButton,
  ScreenContainer,
} from '@/components'
import { sortStrings } from '@/forms/engine'
import { useForms } from '@/forms/entry'
import { formatDate, useTranslation } from '@/i18n'
import { useOffline, useOfflineQueue } from '@/offline'
import { UploadsRow } from '@/offline/screens'
import { useAuth, useDateFormat } from '@/session'
import { keepFresh } from '@/state'
import { useTheme } from '@/theme'

import { useEventSummary } from '../EventSummaryProvider'
import { type ActivitySearch, ALL_FORMS, matchingEntries, NO_SEARCH, periodOf } from './recentActivity/activitySearch'
import { EventSummaryList } from './recentActivity/EventSummaryList'
import { SearchSheet } from './recentActivity/SearchSheet'

/** What was entered about the signed-in athlete. */
export const RecentActivityScreen = observer(() => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { isOfflineMode } = useOffline()
  const queue = useOfflineQueue()
  // What was just saved may be there, and not yet in the list.
  const hasUnsent = queue.unsent.length > 0
  const { isAuthed } = useAuth()
  const dateFormat = useDateFormat()
  const summaries = useEventSummary()
  const { eventSummary, failure, fetchEventSummary, isRefreshing, period } = summaries
  const { allEventForms } = useForms()
  const onlyCalendarForms = useIsFeatureEnabled('enable-show-event-in-calendar-filter-on-qpx-app')
  const [search, setSearch] = useState<ActivitySearch>(NO_SEARCH)
  const sheet = useRef<BottomSheetModal>(null)

  // A search that is saved is a new one, even if nothing has changed; and so is a sign-in after a lost connection.
  const fetchActivity = useCallback(() => {
    // The period is worked out at each call rather than once per search, so a later refresh
    // doesn't reuse dates computed earlier.
    const { start, finish } = periodOf(search)
    if (isAuthed) void fetchEventSummary(start, finish)
  }, [fetchEventSummary, isAuthed, search])
  // Runs on focus and again whenever `fetchActivity` changes while focused. What `keepFresh`
  // returns is handed on as the cleanup, so it is called on blur and before each new run.
  useFocusEffect(
    useCallback(() => {
      fetchActivity()
      return keepFresh(fetchActivity)
    }, [fetchActivity]),
  )
  // What waited here for the connection is in the list only once it has been sent. While hundreds are, one question at a
  // time goes along: a server that is slow to answer them would have no place left for the entries.
  useFocusEffect(
    useCallback(() => {
      const countWaiting = () => queue.getEntriesToSync().length
      // Starts from the present count, because the effect above has just asked for the list.
      let known = countWaiting()
      // Fires only when the answer flips, not on each change of the queue. With 5 waiting and 3
      // left, it turns true, `known` becomes 3 and one fetch starts. Should the queue fall to 1
      // while `isRefreshing` is set, the answer stays false; once that ends, 1 differs from 3 and
      // a single further fetch covers both.
      return reaction(
        () => !summaries.isRefreshing && countWaiting() !== known,
        (isOld) => {
          if (!isOld) return
          known = countWaiting()
          fetchActivity()
        },
      )
    }, [fetchActivity, queue, summaries]),
  )

  // The entry for all forms stays first, outside the sort. Ids become strings because the form
  // filter is compared with them as one.
  const forms = [
    { value: ALL_FORMS, label: t('screens.recent-activity.all-event-forms') },
    ...allEventForms
      .map(({ id, displayName }) => ({ value: String(id), label: displayName }))
      .toSorted((first, second) => sortStrings(first.label, second.label)),
  ]
  // A filter that matches no form in the list is labelled as all forms.
  const formName = (forms.find(({ value }) => value === search.formFilter) ?? forms[0])?.label
  // Those of the entries on the screen. Others have been asked for, and may not come.
  const { start, finish } = period ?? periodOf(search)
  const entries = useMemo(
    () => matchingEntries(eventSummary, { forms: allEventForms, formFilter: search.formFilter, onlyCalendarForms }),
    [allEventForms, eventSummary, onlyCalendarForms, search.formFilter],
  )

  // Has to stay below the hooks: React needs the same ones to run in each render, with or without
  // a connection.
  if (isOfflineMode) {
    return (
      <ScreenContainer collapsible hideSeparator screenName={t('screens.recent-activity.title')}>
        {hasUnsent && <UploadsRow style={applyStyle('mx-4 mt-4')} />}
        <OnlyOnline
          subtitle={t('screens.recent-activity.must-be-online-to-view')}
          title={t('screens.recent-activity.no-internet')}
        />
      </ScreenContainer>
    )
  }
  return (
    <>
      <ScreenContainer
        collapsible
        hideSeparator
        headerRight={<RefreshButton isRefreshing={isRefreshing} onPress={fetchActivity} />}
        screenName={t('screens.recent-activity.title')}
      >
        <EventSummaryList
          ListHeaderComponent={
            <>
              {hasUnsent && <UploadsRow style={applyStyle('mx-4 mb-2')} />}
              <Card
                rightSideRender={
                  <Badge leftIcon="magnify" style={applyStyle('mr-3')}>
                    {t('screens.recent-activity.search')}
                  </Badge>
                }
                showIcon={false}
                style={applyStyle('mx-4 mb-2')}
                subtitle={t('screens.recent-activity.showing', { formName })}
                subtitleLines={2}
                title={`${formatDate(start, dateFormat)} - ${formatDate(finish, dateFormat)}`}
                onPress={() => sheet.current?.present()}
              />
              {Boolean(failure) && (
                <FailedFetch failure={failure} hasFormer={period !== null} onTryAgain={fetchActivity} />
              )}
              {!period && isRefreshing && <Busy text={t('screens.forget.loading')} />}
            </>
          }
          entries={entries}
          period={period}
        />
      </ScreenContainer>
      <SearchSheet
        dateFormat={dateFormat}
        forms={forms}
        search={search}
        sheet={sheet}
        onSave={(next) => {
          // The copy matters: React ignores a state that is the same object, and then saving an
          // unchanged search would fetch nothing.
          setSearch({ ...next })
          sheet.current?.close()
        }}
      />
    </>
  )
})
