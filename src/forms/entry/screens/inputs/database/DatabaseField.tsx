/*
 * Shows the chosen record as a button that opens a window with a search bar and the matching
 * records. A `DatabaseSearch` made on the first render holds the query, the suggestions and the
 * failure, and this component redraws when they change. Typing goes to the search after a pause;
 * pressing a row writes the record's id and name as one string to `onChange` and closes the
 * window. The choice itself isn't kept here: it comes back from the owner as `value`.
 */
import { FlashList } from '@shopify/flash-list'
import { observer } from 'mobx-react-lite'
import { type ComponentRef, useEffect, useRef, useState } from 'react'
import { View } from 'react-native'

import {
  Body,
  BusySpinner,
  DelayedSearchBar,
  DropdownContainer,
  DropdownText,
  DropdownWindow,
  ErrorMark,
  Icon,
  measureButton,
  TextLink,
  useFound,
  useInputNotes,
  useLayoutDropdown,
} from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { DatabaseItem } from './DatabaseItem'
import { DatabaseSearch } from './DatabaseSearch'
import type { DatabaseSource } from './DatabaseSource'
import { formatDatabaseEntryValue, getDisplayStringFromValue, getEntryIdFromValue } from './databaseValue'

const SEARCH_PAUSE = 400

/**
 * The owner holds the value and passes it in again after `onChange`; without that, the button goes
 * on showing the old record.
 */
interface DatabaseFieldProps {
  source: DatabaseSource
  /** As `formatDatabaseEntryValue` writes it, or empty. */
  value: string
  onChange: (value: string) => void
  'aria-label'?: string | undefined
  /**
   * Stands in the empty button instead of the usual invitation to search; a read-only field shows
   * neither.
   */
  placeholder?: string | undefined
  hideSearchIcon?: boolean
  /** Whether a record can be looked into before it is chosen. */
  expandable?: boolean
  readOnly?: boolean
  hasError?: boolean
}

/** Offers the records of a database, and a search among them. */
export const DatabaseField = observer(
  ({
    source,
    value,
    onChange,
    placeholder,
    hideSearchIcon = false,
    expandable = true,
    readOnly = false,
    hasError = false,
    'aria-label': label,
  }: DatabaseFieldProps) => {
    const { applyStyle, getColor } = useTheme()
    const { t } = useTranslation()
    const notes = useInputNotes('combobox', label)
    // The window is placed by measuring this view, which is why it is marked as not collapsable:
    // the platform may otherwise drop a view that only lays out.
    const anchor = useRef<ComponentRef<typeof View>>(null)
    // What was chosen before may be far down among all records, so the first search is for that.
    const [searchedFirst, setSearchedFirst] = useState(() => getDisplayStringFromValue(value))
    // Made once and kept for the life of the component. A later `source` or `value` doesn't reach
    // it, so a field for another database needs to be mounted anew.
    const [search] = useState(() => new DatabaseSearch(source, searchedFirst))
    useEffect(() => {
      // A read-only field asks its source for nothing. If it becomes editable later, the effect
      // runs again and starts the search then.
      if (!readOnly) void search.start()
    }, [readOnly, search])
    const layout = useLayoutDropdown(search.suggestions)
    // While the window is closed, the query passed here is empty, whatever the search holds.
    useFound(layout.isVisible ? search.query : '', search.suggestions.length)
    const color = getColor(readOnly ? 'text-grayscale-600' : 'text-grayscale-400')

    // This takes the place of the button and of an open window, also when a later search fails
    // while somebody types. The chosen name stays readable, and trying again repeats the current
    // query. The hooks stand above this return, because React needs them in the same order on each
    // render.
    if (search.hasFailed) {
      return (
        <View style={applyStyle('flex-row flex-wrap items-center gap-x-2')}>
          {value !== '' && <Body style={applyStyle('w-full')}>{getDisplayStringFromValue(value)}</Body>}
          <Body role="alert" style={applyStyle('text-danger-400')}>
            {t('form.database.error-contact-admin')}
          </Body>
          <TextLink role="button" onPress={() => void search.start()}>
            {t('errors.try-again')}
          </TextLink>
        </View>
      )
    }

    // Measured on each opening, since the field may have moved on the screen since the last one.
    const open = () => {
      measureButton(anchor.current, layout.onDropdownButtonLayout)
      layout.setIsVisible(true)
    }
    // Goes back to all records for the next opening. With "2|Harbour Baths|" the first opening
    // searches for "Harbour Baths"; after closing, the query and the text of the search bar are
    // both empty. If the query was empty already, `search` sends no new request.
    const close = () => {
      layout.onRequestClose()
      search.search('')
      setSearchedFirst('')
    }

    return (
      <View collapsable={false} ref={anchor}>
        <DropdownContainer
          active={layout.isVisible}
          disabled={readOnly}
          error={hasError}
          role="combobox"
          testID="database-field-button"
          onPress={open}
          {...layout.opener}
          {...notes}
        >
          {!value && !readOnly && !hideSearchIcon && <Icon color={color} name="magnify" style={applyStyle('mr-2')} />}
          <DropdownText active={value !== ''} disabled={readOnly}>
            {getDisplayStringFromValue(value) ||
              (readOnly ? '' : (placeholder ?? t('form.database.search-and-select')))}
          </DropdownText>
          {hasError && <ErrorMark />}
          <Icon color={color} name="unfold-more-horizontal" style={applyStyle('ml-2')} />
        </DropdownContainer>
        {layout.isVisible && (
          <DropdownWindow
            aria-label={label}
            id={layout.windowId}
            role="group"
            style={layout.dropdownWindowStyle}
            testID="database.suggestions-list"
            onRequestClose={close}
          >
            <View style={applyStyle('flex-row items-center gap-2 p-2')}>
              <View style={applyStyle('flex-1')}>
                <DelayedSearchBar
                  autoFocus
                  defaultValue={searchedFirst}
                  pause={SEARCH_PAUSE}
                  placeholder={t('form.database.search-for-record')}
                  selectTextOnFocus
                  testID="database.search-bar"
                  onSearch={(text) => search.search(text)}
                />
              </View>
              {search.isLoading && <BusySpinner size={20} />}
            </View>
            {/* In the list, which is as high as its rows, the text would be cut off. */}
            {search.suggestions.length === 0 && !search.isLoading && (
              <Body role="status" style={applyStyle('p-4')}>
                {t('components.dropdown.empty-options')}
              </Body>
            )}
            <FlashList
              data={search.suggestions}
              keyboardShouldPersistTaps="handled"
              keyExtractor={({ id }) => String(id)}
              renderItem={({ item }) => (
                <DatabaseItem
                  // A row of the list is used again for other records, which nobody has looked into.
                  key={item.id}
                  expandable={expandable}
                  isChosen={getEntryIdFromValue(value) === item.id}
                  search={search}
                  source={source}
                  suggestion={item}
                  onPress={() => {
                    // Record 2, "Harbour Baths", is passed on as "2|Harbour Baths|".
                    onChange(formatDatabaseEntryValue(item.id, item.displayString))
                    close()
                  }}
                />
              )}
              style={applyStyle('flex-grow-0 flex-shrink')}
            />
          </DropdownWindow>
        )}
      </View>
    )
  },
)
