/*
 * Lets the user edit a `DateChoice` and tells the parent each state of it as a `DateSelection`.
 * `ReportDateSelect` holds the whole choice; the parts for a range, a day and a period get it
 * together with `change`, and send back only the fields that differ. Each new choice runs an
 * effect that converts it with `selectionOf`, so no part speaks to the parent itself. In the other
 * direction, `readSelection` turns the parent's selection into a choice, at first and whenever
 * another object is given.
 */
import { subMonths } from 'date-fns'
import { observer } from 'mobx-react-lite'
import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { View } from 'react-native'

import type { DateSelection } from '@/api'
import { ButtonGroup, DatePicker, Dropdown, Icon, LabeledInput, SideBySide, TextArea } from '@/components'
import { type TranslationKey, useTranslation } from '@/i18n'
import { useDateFormat } from '@/session'
import { useTheme } from '@/theme'

import {
  type DateChoice,
  LastCustomPeriod,
  type Period,
  readCount,
  readSelection,
  type SelectionType,
  selectionOf,
} from './dateChoice'
import { UNITS, WEEKS } from './dateTexts'

interface ReportDateSelectProps {
  /** Another one replaces what was chosen. */
  initialDateSelection: DateSelection | undefined
  /** Told the selection at first and after every change. */
  setDateSelection: (selection: DateSelection) => void
}

/**
 * What each of the three parts gets. They keep no state of the choice, so that switching between
 * them loses nothing.
 */
interface PartProps {
  choice: DateChoice
  change: (changes: Partial<DateChoice>) => void
}

const KINDS: readonly [SelectionType, TranslationKey][] = [
  ['dateRange', 'screens.create-report.date-range'],
  ['day', 'screens.create-report.day'],
  ['periodOfTime', 'screens.create-report.period-of-time'],
]

/** Where the user says which dates a report covers, and how many entries within them. */
export const ReportDateSelect = ({ initialDateSelection, setDateSelection }: ReportDateSelectProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // The selection that was read last, kept only to notice when the parent gives another one.
  const [given, setGiven] = useState(initialDateSelection)
  const [choice, setChoice] = useState(() => readSelection(initialDateSelection))
  // Compared by identity, so an equal selection in a new object is read again. The parent must not
  // hand back what it is told: that would make a new choice, and so another selection, without
  // end. Setting state while rendering makes React start over before it renders the parts, and
  // `given` has to be set too, or this would repeat forever.
  if (given !== initialDateSelection) {
    setGiven(initialDateSelection)
    // The present choice fills in whatever the new selection doesn't say, such as the units of a
    // period when it only holds dates.
    setChoice(readSelection(initialDateSelection, choice))
  }
  // Calls the newest callback without being a reason to run the effect: a parent that passes a new
  // function on each render isn't told again.
  const tell = useEffectEvent(setDateSelection)
  useEffect(() => tell(selectionOf(choice)), [choice])

  // Builds on the choice of this render. Two calls in one event would lose the first, so fields
  // that belong together go into one call.
  const change = (changes: Partial<DateChoice>) => setChoice({ ...choice, ...changes })
  const chooseKind = (kind: SelectionType) => {
    const now = new Date()
    // A range starts over with the last month, and a day with today. A period leaves the dates
    // alone, as it doesn't use them.
    if (kind === 'dateRange') change({ kind, from: subMonths(now, 1), to: now })
    else change(kind === 'day' ? { kind, from: now } : { kind })
  }
  return (
    <View style={applyStyle('gap-4')}>
      <ButtonGroup
        aria-label={t('screens.create-report.date')}
        buttons={KINDS.map(([kind, key]) => ({
          text: t(key),
          enabled: kind === choice.kind,
          onPress: () => chooseKind(kind),
        }))}
      />
      {choice.kind === 'dateRange' && <DateRange change={change} choice={choice} />}
      {choice.kind === 'day' && <SingleDay change={change} choice={choice} />}
      {choice.kind === 'periodOfTime' && <PeriodOfTime change={change} choice={choice} />}
      <Choice
        label="screens.create-report.include"
        options={[
          { value: -1, label: t('screens.create-report.all-within-dates') },
          ...numbersTo(9).map((count) => ({ value: count, label: t('screens.create-report.last-entry', { count }) })),
        ]}
        value={choice.maximumResults}
        onChange={(maximumResults) => change({ maximumResults })}
      />
    </View>
  )
}

/**
 * Counts from 1: `numbersTo(3)` is 1, 2, 3. It serves the numbers of entries and the days of a
 * month.
 */
const numbersTo = (last: number) => Array.from({ length: last }, (_, index) => index + 1)

/** The end never stands before the start. */
const withStart = ({ to }: DateChoice, from: Date) => ({ from, to: from > to ? from : to })

/**
 * Both inputs keep the order of the dates. With 1 to 5 May chosen, a start of 8 May moves the end
 * to 8 May as well, while the end's picker offers nothing before the start.
 */
const DateRange = observer(({ choice, change }: PartProps) => {
  const { t } = useTranslation()
  const format = useDateFormat()
  return (
    <SideBySide>
      <LabeledInput label={t('screens.create-report.from')}>
        <DatePicker date={choice.from} format={format} onDateChange={(from) => change(withStart(choice, from))} />
      </LabeledInput>
      <LabeledInput label={t('screens.create-report.to')}>
        <DatePicker date={choice.to} format={format} minDate={choice.from} onDateChange={(to) => change({ to })} />
      </LabeledInput>
    </SideBySide>
  )
})

/**
 * Only `from` counts for a day: `selectionOf` writes it as both start and finish, or as the
 * selection for today if it is today.
 */
const SingleDay = ({ choice, change }: PartProps) => {
  const { t } = useTranslation()
  const format = useDateFormat()
  return (
    <LabeledInput label={t('screens.create-report.from')}>
      <DatePicker date={choice.from} format={format} onDateChange={(from) => change(withStart(choice, from))} />
    </LabeledInput>
  )
}

/**
 * In the order of the dropdown. Each value picks its writer in `selectionOf`, and only the last
 * two ask for a number and a unit.
 */
const PERIODS: readonly [Period, TranslationKey][] = [
  ['All History', 'screens.create-report.all-history'],
  ['All History and Future', 'screens.create-report.all-history-and-future'],
  ['All Upcoming', 'screens.create-report.all-upcoming'],
  ['Last', 'screens.create-report.last'],
  ['Last Custom', 'screens.create-report.last-custom'],
]

/**
 * "Last" and "Last Custom" share the number of periods, but each has its own unit, so that years
 * chosen for "Last" never reach "Last Custom", which knows weeks and months alone. Its start is a
 * day of the week for weeks, and a day from 1 to 31 for months.
 */
const PeriodOfTime = ({ choice, change }: PartProps) => {
  const { t } = useTranslation()
  const { period, unit, customUnit } = choice
  const isCustom = period === 'Last Custom'
  // The place in `UNITS` is the number sent to the server. The options are filtered after they
  // have their values, so weeks and months keep 1 and 2 in the shorter list too.
  const unitOptions = UNITS.map((key, value) => ({ value, label: t(key) }))
  return (
    <>
      <Choice
        label="screens.create-report.period-of-time"
        options={PERIODS.map(([value, key]) => ({ value, label: t(key) }))}
        value={period}
        onChange={(next) => change({ period: next })}
      />
      {(isCustom || period === 'Last') && (
        <LabeledInput label={t('screens.create-report.number-of')}>
          <SideBySide>
            <Stepper value={choice.numberOfPeriods} onChange={(numberOfPeriods) => change({ numberOfPeriods })} />
            <Dropdown
              aria-label={t('screens.create-report.period-of-time')}
              name="unit"
              options={isCustom ? unitOptions.filter(({ value }) => isCustomUnit(value)) : unitOptions}
              value={isCustom ? customUnit : unit}
              onChange={(next) => change(isCustom ? { customUnit: next } : { unit: next })}
            />
          </SideBySide>
        </LabeledInput>
      )}
      {isCustom && customUnit === LastCustomPeriod.WEEKS && (
        <Choice
          label="screens.create-report.period-start-date"
          options={WEEKS.map((key, index) => ({ value: index + 1, label: t(key) }))}
          value={choice.weekStart}
          onChange={(weekStart) => change({ weekStart })}
        />
      )}
      {isCustom && customUnit !== LastCustomPeriod.WEEKS && (
        <Choice
          label="screens.create-report.period-start-date"
          options={numbersTo(31).map((value) => ({ value, label: String(value) }))}
          value={choice.monthStart}
          onChange={(monthStart) => change({ monthStart })}
        />
      )}
    </>
  )
}

/**
 * Typed as plain numbers, since `includes` would otherwise refuse a unit that isn't known to be 1
 * or 2.
 */
const CUSTOM_UNITS: readonly number[] = Object.values(LastCustomPeriod)
const isCustomUnit = (unit: number) => CUSTOM_UNITS.includes(unit)

interface ChoiceProps<Value extends string | number> {
  label: TranslationKey
  options: readonly { value: Value; label: string }[]
  value: Value
  onChange: (value: Value) => void
}

/**
 * The key of the label is also the dropdown's name, untranslated, so the name stays the same in
 * every language.
 */
const Choice = <Value extends string | number>({ label, ...dropdown }: ChoiceProps<Value>): ReactNode => {
  const { t } = useTranslation()
  return (
    <LabeledInput label={t(label)}>
      <Dropdown name={label} {...dropdown} />
    </LabeledInput>
  )
}

interface StepperProps {
  value: number | null
  onChange: (value: number | null) => void
}

/**
 * Null stands for an empty input. From there both arrows lead to 1: one takes 2 - 1, the other 0 +
 * 1. The lower arrow stops at 1, and nothing limits the upper one.
 */
const Stepper = ({ value, onChange }: StepperProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // An empty text must be told apart from a wrong one, as `readCount` gives nothing for both. "12"
  // becomes 12 and an empty text null, while "0" or "1a" leaves the value as it was.
  const type = (text: string) => {
    const count = readCount(text)
    if (text === '') onChange(null)
    else if (count !== undefined) onChange(count)
  }
  return (
    <View style={applyStyle('flex-row items-center gap-2')}>
      <Icon
        accessibilityLabel={t('screens.create-report.fewer-periods')}
        name="menu-left"
        onPress={() => onChange(Math.max(1, (value ?? 2) - 1))}
      />
      <TextArea
        autoCorrect={false}
        inputStyle={applyStyle('text-center')}
        keyboardType="numeric"
        placeholder={t('screens.create-report.enter-value')}
        style={applyStyle('flex-1')}
        value={value === null ? '' : String(value)}
        onChangeText={type}
      />
      <Icon
        accessibilityLabel={t('screens.create-report.more-periods')}
        name="menu-right"
        onPress={() => onChange((value ?? 0) + 1)}
      />
    </View>
  )
}
