import { useRef } from 'react'
import {
  type AccessibilityActionEvent,
  type KeyDownEvent,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  Platform,
  ScrollView,
  type ScrollViewInstance,
  useWindowDimensions,
  View,
} from 'react-native'

import { styled, useTheme } from '@/theme'

import { H4 } from '../texts'
import { Touchable } from '../Touchable'

interface WheelProps {
  /** What a screen reader calls the wheel. */
  label: string
  /** One or more of them. */
  values: readonly number[]
  value: number
  textOf: (value: number) => string
  onChange: (value: number) => void
}

const ROW = 44
/** A phone on its side has room for fewer rows. */
const LOW_WINDOW = 500

const Row = styled(Touchable, 'items-center justify-center')
const RowText = styled(H4, 'text-grayscale-400', { isChosen: 'text-xl md:text-2xl font-semibold text-grayscale-50' })

/** Rows to go on. As on every slider, the upper arrow asks for more, which stands below. */
const STEPS: Readonly<Record<string, number>> = { ArrowUp: 1, ArrowDown: -1, decrement: -1, increment: 1 }

/** A list of numbers that is turned until the wanted one stands in the middle. */
export const Wheel = ({ label, values, value, textOf, onChange }: WheelProps) => {
  const { applyStyle } = useTheme()
  const list = useRef<ScrollViewInstance>(null)
  const rowsAround = useWindowDimensions().height < LOW_WINDOW ? 1 : 2
  const index = values.indexOf(value)
  // Until the list stands at the value that it starts with, its own movements mean nothing.
  const isPlaced = useRef(index === 0)

  const scrollTo = (row: number) => list.current?.scrollTo({ animated: false, y: row * ROW })
  const choose = (row: number) => {
    const chosen = values[row]
    if (chosen === undefined) return
    onChange(chosen)
    scrollTo(row)
  }
  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const inMiddle = values[Math.round(nativeEvent.contentOffset.y / ROW)]
    isPlaced.current ||= inMiddle === value
    if (isPlaced.current && inMiddle !== undefined && inMiddle !== value) onChange(inMiddle)
  }
  const onKeyDown = (event: KeyDownEvent) => {
    const step = STEPS[event.nativeEvent.key]
    if (step === undefined) return
    event.preventDefault()
    choose(index + step)
  }
  const onAction = ({ nativeEvent }: AccessibilityActionEvent) => choose(index + (STEPS[nativeEvent.actionName] ?? 0))
  const spacers = (side: string) =>
    Array.from({ length: rowsAround }, (_, row) => <View key={`${side}${row}`} style={{ height: ROW }} />)

  return (
    <View
      accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
      accessibilityRole="adjustable"
      accessible
      aria-label={label}
      aria-valuemax={values.at(-1)}
      aria-valuemin={values[0]}
      aria-valuenow={value}
      aria-valuetext={textOf(value)}
      onAccessibilityAction={onAction}
      onKeyDown={onKeyDown}
      style={[applyStyle('flex-1 rounded-md'), { height: (2 * rowsAround + 1) * ROW }]}
      tabIndex={0}
    >
      <View
        style={[applyStyle('absolute inset-x-0 rounded-md bg-accent-600'), { height: ROW, top: rowsAround * ROW }]}
      />
      <ScrollView
        ref={list}
        decelerationRate="fast"
        nestedScrollEnabled
        onContentSizeChange={() => scrollTo(index)}
        onScroll={onScroll}
        // In a browser this is what makes a list stop at its rows, and not between them.
        pagingEnabled={Platform.OS === 'web'}
        scrollEventThrottle={16}
        showsVerticalScrollIndicator={false}
        snapToInterval={ROW}
        tabIndex={-1}
      >
        {spacers('above')}
        {values.map((each, row) => (
          <Row
            key={each}
            accessible={false}
            focusable={false}
            onPress={() => choose(row)}
            role="none"
            style={{ height: ROW }}
          >
            <RowText isChosen={each === value}>{textOf(each)}</RowText>
          </Row>
        ))}
        {spacers('below')}
      </ScrollView>
    </View>
  )
}
