/*
 * Shows a page of days, months or years as a grid and lets the user go from a year to a month to a
 * day. Two dates drive it: one decides which page is open and which cell the keys are on, the
 * other is the picked day. Arrows, keys and cells move the first and keep it within the limits;
 * only a pressed day, or a new initial date, changes the second. A pressed day is also told to the
 * caller.
 */
import { format, isSameMonth, isToday, set } from 'date-fns'
import { useState } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'

import { useTranslation } from '@/i18n'
import { device } from '@/platform/device'
import { styled, useTheme } from '@/theme'

import { Icon, type IconName } from '../Icon'
import { Fine, H4 } from '../texts'
import { Touchable } from '../Touchable'
import { DateCell } from './DateCell'
import { type DateLimits, isOff, within } from './dateLimits'
import { DATE_PAGES, nameOfMonth, nameOfYear, type PageUnit } from './datePages'
import { useGridKeys } from './useGridKeys'

interface CalendarProps extends DateLimits {
  initialDate?: Date | undefined
  /** Gets the day's noon, which is the same day wherever it is read. */
  onDayPress?: ((day: Date) => void) | undefined
  style?: StyleProp<ViewStyle>
}

const Title = styled(Touchable, 'px-2 py-3')
const Turner = styled(Touchable, 'w-12 h-12 items-center justify-center', { disabled: 'opacity-20' })

/** From this size of texts on, three letters of one day would run into those of the next. */
const LARGE = 1.25

/** Japanese, Korean and Chinese name the year first. */
const titleUnits = (date: Date) =>
  /^\d/.test(nameOfMonth(date)) ? (['year', 'month'] as const) : (['month', 'year'] as const)

/** A month from which a day is picked. Its title leads to other months and years. */
export const Calendar = ({ initialDate, minDate, maxDate, onDayPress, style }: CalendarProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const limits = { minDate, maxDate }
  // What one cell stands for, not the whole page: "day" shows a month, and "month" shows a year.
  const [unit, setUnit] = useState<PageUnit>('day')
  const [selected, setSelected] = useState(initialDate)
  /** The day in whose month the calendar is opened. */
  const [current, setCurrent] = useState(() => within(initialDate ?? new Date(), limits))

  // The initial date of the last render, kept to notice when the caller passes another one.
  const [given, setGiven] = useState(initialDate)
  // Times are compared because an equal date can come as a new object. Setting state while
  // rendering makes React render again at once, so the old day doesn't show first. A date that was
  // taken away clears the selection but leaves the page open.
  if (given?.getTime() !== initialDate?.getTime()) {
    setGiven(initialDate)
    setSelected(initialDate)
    if (initialDate) setCurrent(within(initialDate, limits))
  }

  const pages = DATE_PAGES[unit]
  // Turning past a limit falls back to it. With 25 August as the last day, one page on from 16
  // August would be 16 September, which becomes 25 August, so the page stays the same.
  const turned = (count: number) => within(pages.turn(current, count), limits)
  // The keys move only the current date. The selection waits until a cell is pressed.
  const keys = useGridKeys({
    columns: pages.columns,
    move: (places) => setCurrent(within(pages.add(current, places), limits)),
    turnPage: (count) => setCurrent(turned(count)),
  })

  const show = (next: PageUnit) => {
    setUnit(next)
    // The title or cell that was pressed isn't on the new page, so the focus needs a new place.
    keys.focusCell()
  }
  // Doesn't check the limits for a day: the cells outside them are disabled.
  const pick = (date: Date) => {
    if (unit !== 'day') {
      // A month's cell holds its start, which can lie before the first allowed day. Picking August
      // when the limit is 5 August has to land on a day within the limits.
      setCurrent(within(date, limits))
      show(unit === 'year' ? 'month' : 'day')
      return
    }
    const noon = set(date, { hours: 12 })
    setSelected(noon)
    // A day of the month before or after can be pressed too, and this turns the page to its month.
    setCurrent(noon)
    onDayPress?.(noon)
  }

  const dates = pages.datesWith(current)
  // Cuts the dates into rows: 35 days in 7 columns make 5 rows, the second from index 7 up to 14.
  // Rounding up keeps a last row that isn't full.
  const rows = Array.from({ length: Math.ceil(dates.length / pages.columns) }, (_, row) =>
    dates.slice(row * pages.columns, (row + 1) * pages.columns),
  )
  // Only the page of days has titles to press, one for the months and one for the years. The other
  // pages lead back by picking a cell.
  const title = {
    day: titleUnits(current).map((next) => (
      <Title key={next} onPress={() => show(next)}>
        <H4>{next === 'month' ? format(current, 'LLLL') : nameOfYear(current)}</H4>
      </Title>
    )),
    month: <H4>{`${t('components.datepicker.select-month-in')} ${format(current, 'yyyy')}`}</H4>,
    year: <H4>{t('components.datepicker.select-year')}</H4>,
  }

  const turner = (icon: IconName, count: number) => {
    // The arrow is named after the page it leads to. If that is the name of the open page, the
    // limits have held the date back and there is nowhere to turn, so it is disabled.
    const name = pages.nameOf(turned(count))
    return (
      <Turner aria-label={name} disabled={name === pages.nameOf(current)} onPress={() => setCurrent(turned(count))}>
        <Icon name={icon} />
      </Turner>
    )
  }

  // Cells are compared with the start of their unit, so one test serves all pages: with 16 August
  // 2022 picked, the day, August and 2022 are each marked on their page.
  return (
    <View style={[applyStyle('w-full max-w-md self-center px-2'), style]}>
      <View style={applyStyle('flex-row items-center justify-between')}>
        {turner('chevron-left', -1)}
        <View style={applyStyle('flex-row flex-wrap flex-1 items-center justify-center')}>{title[unit]}</View>
        {turner('chevron-right', 1)}
      </View>
      {/* As high as the longest month, so that nothing below it moves. */}
      <View {...keys.grid} style={{ minHeight: 24 + 6 * 44 }}>
        {unit === 'day' && (
          <View aria-hidden style={applyStyle('h-6 flex-row items-center')}>
            {rows[0]?.map((day) => (
              <Fine key={day.getDay()} style={applyStyle('flex-1 text-center text-grayscale-400')}>
                {format(day, device.fontScale > LARGE ? 'EEEEEE' : 'EEE')}
              </Fine>
            ))}
          </View>
        )}
        {rows.map((row) => (
          <View key={row[0]?.getTime()} style={applyStyle('flex-row')}>
            {row.map((date) => (
              <DateCell
                key={date.getTime()}
                disabled={isOff(date, limits, unit)}
                isAside={unit === 'day' && !isSameMonth(date, current)}
                isNow={unit === 'day' && isToday(date)}
                isSelected={selected && date.getTime() === pages.startOf(selected).getTime()}
                onPress={() => pick(date)}
                spokenText={pages.spokenText(date)}
                text={format(date, pages.text)}
                {...keys.cell(date.getTime() === pages.startOf(current).getTime())}
              />
            ))}
          </View>
        ))}
      </View>
    </View>
  )
}
