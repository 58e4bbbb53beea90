/*
 * Draws one row of the suggestions: a radio button that chooses the record, and beside it a button
 * that unfolds its contents. The contents are fetched only when the row is unfolded, and are drawn
 * with the schema that the shared `DatabaseSearch` has loaded. Whether the row is unfolded isn't
 * stored separately: it is unfolded as long as it holds a record.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { View } from 'react-native'

import type { DatabaseRecord } from '@/api'
import { Body, Icon, PressableRow, RadioMark, Touchable } from '@/components'
import { useTranslation } from '@/i18n'
import { getTranslatedErrorMessage } from '@/session'
import { Fetched } from '@/state'
import { useTheme } from '@/theme'

import type { DatabaseSearch } from './DatabaseSearch'
import type { DatabaseSource } from './DatabaseSource'
import type { Suggestion } from './databaseValue'
import { RecordPreview } from './RecordPreview'

interface DatabaseItemProps {
  suggestion: Suggestion
  /**
   * Needed for its schema only. Until that has loaded, the row has no button to unfold it, but can
   * be chosen.
   */
  search: DatabaseSearch
  source: DatabaseSource
  isChosen: boolean
  expandable: boolean
  onPress: () => void
}

/** A record that can be chosen, and be looked into before. */
export const DatabaseItem = observer(
  ({ suggestion: { id, displayString }, search, source, isChosen, expandable, onPress }: DatabaseItemProps) => {
    const { applyStyle, getColor } = useTheme()
    const { t } = useTranslation()
    // Belongs to this row alone, so several records can be unfolded at once, and a failure shows
    // under the row it concerns.
    const [found] = useState(() => new Fetched<DatabaseRecord | null>('[DATABASE]'))
    const { failure, value: record } = found
    // Clearing the record folds the row, so unfolding it again asks the source anew. A source may
    // answer undefined, which becomes null to fit the type.
    const toggle = () =>
      record ? found.clear() : void found.fetchOnce(async () => (await source.findRecord(id)) ?? null)

    return (
      <View style={applyStyle(isChosen ? 'bg-grayscale-900' : '')}>
        <PressableRow
          aria-checked={isChosen}
          aside={
            expandable &&
            search.schema && (
              <Touchable
                aria-expanded={record !== null}
                aria-label={`${t(`components.embedded-event.${record ? 'collapse' : 'expand'}-table-row`)}: ${displayString}`}
                role="button"
                style={applyStyle('h-12 w-12 items-center justify-center')}
                onPress={toggle}
              >
                <Icon color={getColor('text-grayscale-400')} name={record ? 'chevron-up' : 'chevron-down'} />
              </Touchable>
            )
          }
          role="radio"
          style={applyStyle('min-h-12 pl-3')}
          onPress={onPress}
        >
          <RadioMark selected={isChosen} />
          <Body
            style={applyStyle(
              `flex-1 px-3 text-base ${isChosen ? 'font-medium text-grayscale-50' : 'text-grayscale-200'}`,
            )}
          >
            {displayString}
          </Body>
        </PressableRow>
        {Boolean(failure) && (
          <Body role="alert" style={applyStyle('px-3 pb-2 text-danger-400')}>
            {getTranslatedErrorMessage(failure)}
          </Body>
        )}
        {record && search.schema && <RecordPreview record={record} schema={search.schema} />}
      </View>
    )
  },
)
