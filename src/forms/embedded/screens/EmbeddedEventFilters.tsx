/*
 * Lets the user edit a date range, a match mode and filters by field, and starts a new search with
 * them. SearchFields copies the last search into its own state when it mounts, so edits remain a
 * draft until apply hands them to fetchSuggestions, and cancel merely closes the sheet. Filters
 * for fields that can't be edited here are set aside at the start and put back on apply.
 */
import { observer } from 'mobx-react-lite'
import { type RefObject, useState } from 'react'
import { View } from 'react-native'

import {
  type BottomSheetModal,
  Button,
  DatePicker,
  Divider,
  Dropdown,
  Label,
  LabeledInput,
  SheetPartScrollView,
  SideBySide,
  TallSheet,
} from '@/components'
import { sortStrings } from '@/forms/engine'
import {
  filtersOfOthers,
  filtersToSend,
  type ReportFilter,
  ReportFilters,
  restoreFilters,
  useFormFilters,
} from '@/forms/filters'
import { useTranslation } from '@/i18n'
import { useDateFormat } from '@/session'
import { useTheme } from '@/theme'

import type { EventsToLink } from '../events/EventsToLink'

interface EmbeddedEventFiltersProps {
  choice: EventsToLink
  bottomSheetRef: RefObject<BottomSheetModal | null>
}

/** A sheet where the search for entries to link is narrowed. It begins with the last search each time it opens. */
export const EmbeddedEventFilters = ({ choice, bottomSheetRef }: EmbeddedEventFiltersProps) => {
  const { t } = useTranslation()
  // Reads the ref at the time of the call, as it is null until the sheet is mounted.
  const close = () => bottomSheetRef.current?.close()
  return (
    <TallSheet
      showSeparator
      bottomSheetRef={bottomSheetRef}
      headerVariant="alternate"
      height="80%"
      stackBehavior="push"
      subtitle={t('components.embedded-event.linking-modal.filters-subtitle')}
      title={t('components.embedded-event.linking-modal.filters-title')}
    >
      <SearchFields choice={choice} close={close} />
    </TallSheet>
  )
}

/**
 * The dropdown's options carry numbers while the search keeps a boolean. These two values
 * translate between them, in both directions.
 */
const MATCH_ALL = 0
const MATCH_ANY = 1

/**
 * Holds the draft below TallSheet rather than beside it, so that the draft lasts just as long as
 * the content of the sheet is mounted.
 */
const SearchFields = observer(({ choice, close }: { choice: EventsToLink; close: () => void }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const dateFormat = useDateFormat()
  const { getFormItem } = useFormFilters()
  const { search, events } = choice
  const formId = Number(events.field.formId)
  const [range, setRange] = useState(search.range)
  const [matchAll, setMatchAll] = useState(search.filters.matchAll)
  // Worked out once per mount, so the items keep their identity while the user edits. Without a
  // schema the list is empty, and a field without an item type gets an empty one. The sort works
  // on a new array and leaves the order in the schema alone.
  const [items] = useState(() =>
    (events.field.embeddedFormSchema?.formFields ?? [])
      .map((field) => getFormItem({ ...field, formItemType: field.formItemType ?? '' }))
      .toSorted((one, other) => sortStrings(one.name, other.name)),
  )
  // Stays as it was at mount. ReportFilters starts from it and reports later edits through
  // onChangeFilters, which go into the separate state below.
  const [initialFilters] = useState(() => restoreFilters(search.filters.filters, items, formId))
  // The organisation can ask for values of fields that aren't shown here. Nobody has taken those filters away.
  const [others] = useState(() => filtersOfOthers(search.filters.filters, items))
  const [filters, setFilters] = useState<readonly ReportFilter[]>(initialFilters)

  // The spread keeps whatever else the last filters hold and replaces only the match mode and the
  // list. In that list the filters set aside come first, then the edited ones. Leaving them out
  // would widen or change the search without the user having asked for it.
  const apply = () => {
    close()
    void choice.fetchSuggestions({
      range,
      filters: { ...search.filters, matchAll, filters: [...others, ...filtersToSend(filters)] },
    })
  }
  // Each date picker is bounded by the other: with a start of 10 May, the end can't be picked
  // before that day, nor the start after the end.
  return (
    <>
      <SheetPartScrollView contentContainerStyle={applyStyle('gap-4 p-4')}>
        <SideBySide>
          <LabeledInput label={t('components.embedded-event.linking-modal.start-date')}>
            <DatePicker
              date={range.start}
              format={dateFormat}
              maxDate={range.end}
              onDateChange={(start) => setRange({ ...range, start })}
            />
          </LabeledInput>
          <LabeledInput label={t('components.embedded-event.linking-modal.end-date')}>
            <DatePicker
              date={range.end}
              format={dateFormat}
              minDate={range.start}
              onDateChange={(end) => setRange({ ...range, end })}
            />
          </LabeledInput>
        </SideBySide>
        <Divider />
        <Dropdown
          aria-label={t('components.embedded-event.linking-modal.filters-title')}
          name="match-mode"
          options={[
            { value: MATCH_ALL, label: t('components.embedded-event.linking-modal.match-all') },
            { value: MATCH_ANY, label: t('components.embedded-event.linking-modal.match-any') },
          ]}
          value={matchAll ? MATCH_ALL : MATCH_ANY}
          onChange={(mode) => setMatchAll(mode === MATCH_ALL)}
        />
        <Label>{t('components.embedded-event.linking-modal.filters-label')}</Label>
        <ReportFilters formId={formId} formItems={items} initialFilters={initialFilters} onChangeFilters={setFilters} />
      </SheetPartScrollView>
      <View style={applyStyle('p-4')}>
        <Button onPress={apply}>{t('components.embedded-event.linking-modal.apply-filters')}</Button>
        <Button style={applyStyle('mt-1 bg-transparent')} type="text" onPress={close}>
          {t('components.embedded-event.linking-modal.cancel')}
        </Button>
      </View>
    </>
  )
})
