/*
 * Lets the user add, change, reorder and remove the filters of a report. The list lives in the
 * state of ReportFilters, and an effect passes each new array on to the parent. A card keeps no
 * filter of its own: it sends a whole changed filter up, and ReportFilters puts that in at the
 * row's index. What the parent stores does not flow back, so the state here is what counts.
 */
import { type ComponentProps, useEffect, useEffectEvent, useState } from 'react'
import { Pressable, View } from 'react-native'

import { AnimatedDraggableFlatList, Button, DragDecorator, Dropdown, firstPress, Icon } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { FilterValue } from './FilterValue'
import { type FormFilterItem, newFilter, type ReportFilter, withField } from './filterRows'

interface ReportFiltersProps extends Pick<ComponentProps<typeof AnimatedDraggableFlatList>, 'scrollableRef'> {
  /** The fields to choose from, in their order. */
  formItems: readonly FormFilterItem[]
  formId: number
  /** Counts when the editor is first shown. */
  initialFilters?: readonly ReportFilter[] | undefined
  /** Told all filters at first and after every change, the incomplete ones too. */
  onChangeFilters: (filters: readonly ReportFilter[]) => void
}

const NO_FILTERS: readonly ReportFilter[] = []

/** Filters of the fields of one form, one below the other. */
export const ReportFilters = ({
  formItems,
  formId,
  initialFilters = NO_FILTERS,
  onChangeFilters,
  scrollableRef,
}: ReportFiltersProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // Later values of initialFilters are ignored, so a parent that wants to show other filters has
  // to mount the editor anew, for instance with another key.
  const [filters, setFilters] = useState(initialFilters)
  // The effect calls the newest onChangeFilters without depending on it. As a dependency, a
  // callback made anew on each render would run the effect each time, and a parent that stores the
  // filters in state could go round in a loop.
  const tell = useEffectEvent(onChangeFilters)
  useEffect(() => tell(filters), [filters])

  // With no filter after the index this removes the row, with one it swaps it: from [a, b, c],
  // replace(1) leaves [a, c] and replace(1, x) gives [a, x, c]. The rows ask for their index when
  // something happens, not when they are drawn, as dragging may have moved them.
  const replace = (index: number, ...others: ReportFilter[]) => setFilters(filters.toSpliced(index, 1, ...others))
  return (
    <View style={applyStyle('gap-3')}>
      {filters.length > 0 && (
        <AnimatedDraggableFlatList
          data={filters}
          renderItem={(row) => (
            <DragDecorator>
              <FilterCard
                filter={row.item}
                formItems={formItems}
                onChange={(filter) => replace(row.getIndex(), filter)}
                onDrag={() => row.drag()}
                onRemove={firstPress(() => replace(row.getIndex()))}
              />
            </DragDecorator>
          )}
          {...(scrollableRef && { scrollableRef })}
          onDragEnd={({ data }) => setFilters(data)}
        />
      )}
      <Button leftIcon="plus" type="dotted" onPress={() => setFilters([...filters, newFilter(formId)])}>
        {t('screens.create-report.add-filter')}
      </Button>
    </View>
  )
}

interface FilterCardProps extends Pick<ReportFiltersProps, 'formItems'> {
  filter: ReportFilter
  onChange: (filter: ReportFilter) => void
  onDrag: () => void
  onRemove: () => void
}

const FilterCard = ({ filter, formItems, onChange, onDrag, onRemove }: FilterCardProps) => {
  const { applyStyle, getColor } = useTheme()
  const { t } = useTranslation()
  const { fieldName, operator, operatorOptions } = filter
  const chooseField = (name: string) => {
    // The dropdown uses names as its values, so a name must lead back to its item; of two with the
    // same name the first is taken. A name that is not in the list leaves the filter as it is.
    const item = formItems.find((candidate) => candidate.name === name)
    if (item) onChange(withField(filter, item))
  }
  // Operator and value stay hidden while the field name is empty. Choosing another operator keeps
  // the value already entered.
  return (
    <View style={applyStyle('gap-2 p-2 mb-2 rounded-md bg-accent-800')}>
      <View style={applyStyle('flex-row items-center gap-2')}>
        {/* The order of filters changes no report, so a handle is for those who see it. */}
        <Pressable aria-hidden focusable={false} hitSlop={applyStyle('inset-2')} onPressIn={onDrag}>
          <Icon color={getColor('text-grayscale-400')} name="drag-vertical" />
        </Pressable>
        <Dropdown
          showFilter
          aria-label={t('screens.create-report.select-field')}
          name="filter-field"
          options={formItems.map(({ name, icon }) => ({ value: name, label: name, icon }))}
          placeholder={t('screens.create-report.select-field')}
          style={applyStyle('flex-1')}
          value={fieldName}
          onChange={chooseField}
        />
        <Icon
          accessibilityLabel={t('form.body-area.remove', { area: fieldName })}
          color={getColor('text-grayscale-400')}
          name="delete"
          onPress={onRemove}
        />
      </View>
      {fieldName !== '' && (
        <View style={applyStyle('md:flex-row md:items-center gap-2 pl-8')}>
          <Dropdown
            aria-label={t('screens.create-report.filter')}
            name="filter-operator"
            options={operatorOptions}
            style={applyStyle('md:flex-1')}
            value={operator}
            onChange={(chosen) => onChange({ ...filter, operator: chosen })}
          />
          <View style={applyStyle('md:flex-1')}>
            <FilterValue filter={filter} onChange={onChange} />
          </View>
        </View>
      )}
    </View>
  )
}
