/*
 * Lets the user choose a period and a form to search by, in a bottom sheet. The fields edit a
 * draft that begins as the given search, with periodOf and startingAt working out its dates. The
 * save button hands the draft to onSave, while the clear button hands over NO_SEARCH, whatever the
 * draft holds. Neither closes the sheet here.
 */
import { type RefObject, useState } from 'react'
import { View } from 'react-native'

import { BottomSheet, type BottomSheetModal, Button, DatePicker, Dropdown, Label } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { type ActivitySearch, NO_SEARCH, periodOf, startingAt } from './activitySearch'

interface SearchFieldsProps {
  search: ActivitySearch
  /**
   * A filter that is not among these shows as the one of NO_SEARCH, though the draft keeps it
   * until another is picked.
   */
  forms: readonly { value: string; label: string }[]
  dateFormat: string | undefined
  onSave: (search: ActivitySearch) => void
}

/** Where the days and the form are chosen. What is chosen counts once it is saved. */
export const SearchSheet = ({
  sheet,
  ...fields
}: SearchFieldsProps & { sheet: RefObject<BottomSheetModal | null> }) => {
  const { t } = useTranslation()
  return (
    <BottomSheet
      bottomSheetRef={sheet}
      headerVariant="alternate"
      title={t('screens.recent-activity.search-recent-activity')}
    >
      <SearchFields {...fields} />
    </BottomSheet>
  )
}

const SearchFields = ({ search, forms, dateFormat, onSave }: SearchFieldsProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // Read at the first render: a later search does not reach the draft while the fields stay
  // mounted.
  const [draft, setDraft] = useState(search)
  // A draft with a null period shows the last month but stays null until a date is picked. Picking
  // 10 January as the start sets the end to 10 February, while picking an end keeps the start
  // shown.
  const { start, finish } = periodOf(draft)
  const [startLabel, endLabel, filterLabel] = [
    t('screens.recent-activity.start-date'),
    t('screens.recent-activity.end-date'),
    t('screens.recent-activity.filter-by'),
  ]
  return (
    <View style={applyStyle('gap-2 p-4')}>
      <Label>{startLabel}</Label>
      <DatePicker
        aria-label={startLabel}
        date={start}
        format={dateFormat}
        onDateChange={(date) => setDraft({ ...draft, period: startingAt(date) })}
      />
      <Label style={applyStyle('mt-2')}>{endLabel}</Label>
      <DatePicker
        aria-label={endLabel}
        date={finish}
        format={dateFormat}
        minDate={start}
        onDateChange={(date) => setDraft({ ...draft, period: { start, finish: date } })}
      />
      <Label style={applyStyle('mt-2')}>{filterLabel}</Label>
      <Dropdown
        aria-label={filterLabel}
        name="form"
        options={forms}
        value={forms.some(({ value }) => value === draft.formFilter) ? draft.formFilter : NO_SEARCH.formFilter}
        onChange={(formFilter) => setDraft({ ...draft, formFilter })}
      />
      <Button style={applyStyle('mt-4')} onPress={() => onSave(draft)}>
        {t('screens.recent-activity.save-filters')}
      </Button>
      <Button style={applyStyle('bg-transparent')} type="text" onPress={() => onSave(NO_SEARCH)}>
        {t('screens.recent-activity.clear-filters')}
      </Button>
    </View>
  )
}
