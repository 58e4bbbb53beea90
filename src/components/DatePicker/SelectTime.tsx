import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { View } from 'react-native'

import { displayNames, i18n } from '@/i18n'
import { useTheme } from '@/theme'

import { ButtonGroup } from '../ButtonGroup'
import { Wheel } from './Wheel'

/** A clock time: the hour from 0 to 23. */
export interface TimeOfDay {
  hour: number
  minute: number
}

interface SelectTimeProps {
  initialTime?: TimeOfDay | undefined
  /** Minutes from one row of the wheel to the next. */
  minuteInterval?: number | undefined
  /** Without a time to start with, it is told at once which time the wheels show. */
  onTimeChange: (time: TimeOfDay) => void
  is24hr?: boolean | undefined
}

const upTo = (end: number, step = 1) => Array.from({ length: Math.floor(end / step) }, (_, index) => index * step)
const twoDigits = (value: number) => String(value).padStart(2, '0')
const hourOf12 = (hour: number) => String(hour % 12 || 12)

const fieldNames = () => {
  const names = displayNames(i18n.language, 'dateTimeField')
  return { hour: names.of('hour') ?? 'hour', minute: names.of('minute') ?? 'minute' }
}

/**
 * Wheels for the hour and the minute. In a bottom sheet they turn only when the sheet leaves its content alone
 * (`enableContentPanningGesture` false).
 */
export const SelectTime = ({ initialTime, minuteInterval = 1, onTimeChange, is24hr = false }: SelectTimeProps) => {
  const { applyStyle } = useTheme()
  const [time, setTime] = useState(initialTime ?? { hour: is24hr ? 0 : 1, minute: 0 })
  // A time that was entered elsewhere may lie between two steps. It can be left as it is.
  const [minutes] = useState(() => [...new Set([...upTo(60, minuteInterval), time.minute])].toSorted((a, b) => a - b))
  const [names] = useState(fieldNames)

  const tellStart = useEffectEvent(() => {
    if (!initialTime) onTimeChange(time)
  })
  useEffect(() => tellStart(), [])

  // Both wheels may be turning, faster than they are drawn.
  const held = useRef(time)
  const change = (changes: Partial<TimeOfDay>) => {
    held.current = { ...held.current, ...changes }
    setTime(held.current)
    onTimeChange(held.current)
  }
  const turnHour = (hour: number) => change({ hour: is24hr || held.current.hour < 12 ? hour : hour + 12 })

  return (
    <View style={applyStyle('w-full max-w-md self-center items-center gap-4')}>
      <View style={applyStyle('flex-row w-full max-w-[240px] gap-4')}>
        <Wheel
          label={names.hour}
          onChange={turnHour}
          textOf={is24hr ? twoDigits : hourOf12}
          value={is24hr ? time.hour : time.hour % 12}
          values={upTo(is24hr ? 24 : 12)}
        />
        <Wheel
          label={names.minute}
          onChange={(minute) => change({ minute })}
          textOf={twoDigits}
          value={time.minute}
          values={minutes}
        />
      </View>
      {!is24hr && (
        <ButtonGroup
          buttons={[
            { text: 'AM', enabled: time.hour < 12, onPress: () => change({ hour: held.current.hour % 12 }) },
            { text: 'PM', enabled: time.hour >= 12, onPress: () => change({ hour: (held.current.hour % 12) + 12 }) },
          ]}
          style={applyStyle('w-full max-w-[200px]')}
        />
      )}
    </View>
  )
}
