/*
 * Draws the entries of a period as a list with a section for each day. Entries and period go
 * through activityDays, and sectionOf turns each day it returns into a title, rows and the
 * function that draws them. A day without entries keeps its title, and today then also gets a card
 * that leads to the forms. A press on an entry opens its form. The list's own scroll handler runs
 * beside the one it is given, and decides when the button back to the top shows.
 */
import { startOfToday } from 'date-fns'
import { observer } from 'mobx-react-lite'
import { type ComponentProps, useMemo, useRef, useState } from 'react'
import { type SectionList, useWindowDimensions } from 'react-native'
import { useAnimatedScrollHandler, useComposedEventHandler } from 'react-native-reanimated'
import { scheduleOnRN } from 'react-native-worklets'

import { FormType } from '@/api'
import { AnimatedSectionList, Button, Card, FORM_CATEGORY_ICONS, H3, Icon, type Section } from '@/components'
import { useForms } from '@/forms/entry'
import { formatDate, formatTimes, useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { useSettings } from '@/settings'
import { useTheme } from '@/theme'

import type { EventSummaryItem, Period } from '../../EventSummaryStore'
import { type ActivityDay, activityDays } from './activityDays'

/**
 * Other properties are spread onto the list first, so those set here after them, such as
 * scrollEventThrottle, win.
 */
interface EventSummaryListProps extends Omit<ComponentProps<typeof AnimatedSectionList>, 'sections' | 'onScroll'> {
  entries: readonly EventSummaryItem[]
  /** The days to list. */
  period: Period | null
  /** The frame's own: it follows the scrolling with its header. */
  onScroll?: ReturnType<typeof useAnimatedScrollHandler>
}

/** What a phone shows at once, with a beginning and an end for each day. All others come a moment later. */
const ON_SCREEN = 20

/** Today says so when it has no entry. */
const NO_ENTRY = 'no entry'

/**
 * Both sides of the comparison are midnight in milliseconds, so equal numbers mean the same day.
 * The group of entries outside the period has a null day: it never equals today, and spreading
 * null adds no title.
 */
const sectionOf = ({ day, entries }: ActivityDay, today: number): Section<EventSummaryItem | typeof NO_ENTRY> => ({
  data: entries.length === 0 && day?.getTime() === today ? [NO_ENTRY] : entries,
  ...(day && { title: <DayTitle day={day} isToday={day.getTime() === today} /> }),
  renderSection: (entry) => (entry === NO_ENTRY ? <NoEntryCard /> : <EntryCard entry={entry} />),
})

/** What was entered, day by day. */
export const EventSummaryList = observer(({ entries, period, onScroll, ...list }: EventSummaryListProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { height } = useWindowDimensions()
  const { calendarSortChronological } = useSettings().settings.app
  // "Today" stands above another day after midnight, whether or not there are newer entries.
  const today = startOfToday().getTime()
  // Without a period there are no sections. Today is a number because dependencies are compared by
  // identity: a new Date at each render would rebuild all sections each time.
  const sections = useMemo(
    () => (period ? activityDays(entries, period, calendarSortChronological).map((day) => sectionOf(day, today)) : []),
    [calendarSortChronological, entries, period, today],
  )
  const view = useRef<SectionList<unknown, Section>>(null)
  const [isFarDown, setIsFarDown] = useState(false)
  // The handler runs on the UI thread, while React state belongs to the JavaScript thread, so the
  // setter has to be scheduled there. With a window 800 high, an offset of 800 still hides the
  // button and 801 shows it.
  const followScroll = useAnimatedScrollHandler(({ contentOffset }) => {
    scheduleOnRN(setIsFarDown, contentOffset.y > height)
  })
  // The list takes a single onScroll, so both handlers are joined into one. A null leaves just the
  // list's own.
  const both = useComposedEventHandler([onScroll ?? null, followScroll])

  return (
    <>
      <AnimatedSectionList
        {...list}
        ref={view}
        initialNumToRender={ON_SCREEN}
        scrollEventThrottle={100}
        sections={sections}
        onScroll={both}
      />
      {isFarDown && (
        <Button
          aria-label={t('screens.recent-activity.to-top')}
          style={applyStyle('absolute bottom-4 right-4')}
          variant="fab"
          onPress={() => view.current?.getScrollResponder()?.scrollTo({ animated: true, y: 0 })}
        >
          <Icon name="arrow-up" />
        </Button>
      )}
    </>
  )
})

const DayTitle = ({ day, isToday }: { day: Date; isToday: boolean }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const date = formatDate(day, 'PPPP')
  return (
    <H3 role="heading" style={applyStyle(`font-bold uppercase ${isToday ? 'text-brand-500' : ''}`)}>
      {isToday ? `${t('screens.recent-activity.today')}, ${date}` : date}
    </H3>
  )
}

const NoEntryCard = () => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  return (
    <Card
      rightSideRender={<Icon name="plus" style={applyStyle('mr-3')} />}
      showIcon={false}
      style={applyStyle('mx-4 mb-2')}
      title={t('screens.recent-activity.no-entry')}
      onPress={() => navigation.navigate('Tabs', { screen: 'FormList' })}
    />
  )
}

const EntryCard = observer(({ entry }: { entry: EventSummaryItem }) => {
  const { applyStyle } = useTheme()
  const navigation = useAppNavigation()
  // The entry's own name stands in when the list of forms lacks this form or has no displayName
  // for it, so the card still has a title.
  const { id: eventId, formId, name, userId, startTime, endTime, isReadOnly } = entry
  // The list of forms has their names in the user's language.
  const { categoryIcon = '', displayName: formName = name } = useForms().getFormSummaryById(formId) ?? {}
  const time = formatTimes(startTime, endTime)
  return (
    <Card
      // Its day stands far above it, for whoever hears one after the other.
      aria-label={[formName, formatDate(startTime, 'PPPP'), time].join(', ')}
      category="event-summary"
      iconName={FORM_CATEGORY_ICONS[categoryIcon]}
      rightSideRender={<Icon name="chevron-right" style={applyStyle('mr-3')} />}
      style={applyStyle('mx-4 mb-2')}
      subtitle={time}
      title={formName}
      onPress={() =>
        navigation.navigate('FormView', {
          eventId,
          formId,
          formIsReadOnly: Boolean(isReadOnly),
          formName,
          formType: FormType.EVENT,
          userId,
        })
      }
    />
  )
})
