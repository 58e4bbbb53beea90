/*
 * Draws a row of chips with the start day, the end day and the number of filters of the current
 * search, and the sheets in which these are changed. A press on a chip only presents its sheet
 * through a ref. A day confirmed there goes to `choice.fetchSuggestions`, which gets the other end
 * of the range along with it. The filter sheet is handed the whole choice instead, and stays
 * mounted offline, when its chip is left out.
 */
import { observer } from 'mobx-react-lite'
import { useRef } from 'react'
import { ScrollView } from 'react-native'

import { Badge, type BottomSheetModal, CalendarSheet } from '@/components'
import { countedText, formatDate, useTranslation } from '@/i18n'
import { useOffline } from '@/offline'
import { useDateFormat } from '@/session'
import { useTheme } from '@/theme'

import type { EventsToLink } from '../events/EventsToLink'
import { EmbeddedEventFilters } from './EmbeddedEventFilters'

/** What is looked for among the entries that can be linked. Each chip leads to another search. */
export const SearchChips = observer(({ choice }: { choice: EventsToLink }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { isOfflineMode } = useOffline()
  const dateFormat = useDateFormat()
  const startSheet = useRef<BottomSheetModal>(null)
  const endSheet = useRef<BottomSheetModal>(null)
  const filterSheet = useRef<BottomSheetModal>(null)
  const { range, filters } = choice.search
  // Each name is also a key of `range`, so one list serves the chips and the calendars, and
  // `[name]: day` replaces just that end: with 1 to 10 March, confirming 4 as the start asks for 4
  // to 10. Each calendar is limited by the other end, so the start can't be set after the end. `as
  // const` keeps the names literal, as `range[name]` needs.
  const days = [
    {
      name: 'start',
      icon: 'calendar-start',
      sheet: startSheet,
      label: t('components.embedded-event.linking-modal.start-date'),
      limits: { maxDate: range.end },
    },
    {
      name: 'end',
      icon: 'calendar-end',
      sheet: endSheet,
      label: t('components.embedded-event.linking-modal.end-date'),
      limits: { minDate: range.start },
    },
  ] as const

  return (
    <>
      <ScrollView
        horizontal
        contentContainerStyle={applyStyle('gap-3 px-4 pb-3')}
        keyboardShouldPersistTaps="handled"
        showsHorizontalScrollIndicator={false}
        style={applyStyle('flex-grow-0')}
      >
        {days.map(({ name, icon, sheet, label }) => (
          <Badge
            key={name}
            aria-label={`${label}, ${formatDate(range[name], dateFormat)}`}
            leftIcon={icon}
            onPress={() => sheet.current?.present()}
          >
            {formatDate(range[name], dateFormat)}
          </Badge>
        ))}
        {!isOfflineMode && (
          <Badge rightIcon="chevron-down" onPress={() => filterSheet.current?.present()}>
            {countedText(t, 'components.embedded-event.linking-modal.view-filters', filters.filters.length)}
          </Badge>
        )}
      </ScrollView>
      {days.map(({ name, sheet, label, limits }) => (
        <CalendarSheet
          key={name}
          bottomSheetRef={sheet}
          initialDate={range[name]}
          label={label}
          onConfirm={(day) => void choice.fetchSuggestions({ range: { ...range, [name]: day } })}
          {...limits}
        />
      ))}
      <EmbeddedEventFilters bottomSheetRef={filterSheet} choice={choice} />
    </>
  )
})
