import { Fragment, useRef, useState } from 'react'
import { type TextInputInstance, View } from 'react-native'

import { Body, TextArea, useInputNotes } from '@/components'
import type { FieldProperties } from '@/forms/engine'
import { useTheme } from '@/theme'

import { asText, DURATION_FORMATS, type DurationLayout, millisecondDigits, type TypedParts } from '../../values'
import { NEXT_KEY } from './TypedInput'
import { useEndWithKeyboard } from './useEndWithKeyboard'

interface DurationInputProps {
  /** Milliseconds. */
  value: unknown
  /** Also gets what stands in the boxes. Given back as `initialParts`, it stands there again. */
  onChange?: ((value: string, parts: TypedParts) => void) | undefined
  initialParts?: TypedParts | undefined
  /** What the keyboard's "next" does in the last box; in the others it leads to the next one. */
  onNext?: (() => void) | undefined
  properties?: FieldProperties | undefined
  readOnly?: boolean | undefined
  hasError?: boolean | undefined
  autoFocus?: boolean | undefined
  /** What is timed, for screen readers. */
  'aria-label'?: string | undefined
  testID?: string | undefined
}

/** A duration, typed unit by unit. */
export const DurationInput = ({
  value,
  onChange,
  initialParts,
  onNext,
  properties,
  testID,
  ...settings
}: DurationInputProps) => {
  const { readOnly = false, hasError, autoFocus = false, 'aria-label': label } = settings
  const { applyStyle } = useTheme()
  const notes = useInputNotes('group', label)
  const [typed, setTyped] = useState(initialParts)
  const inputs = useRef<(TextInputInstance | null)[]>([])
  useEndWithKeyboard(() => inputs.current.forEach((input) => input?.blur()))

  const format = properties?.['duration-format'] || 'ss'
  // A format that nobody knows gets boxes for everything that a duration can hold.
  const layout = DURATION_FORMATS[format] ?? DURATION_FORMATS['hh:mm:ss.SSS']!
  const held = asText(value)
  const texts = typed?.value === held ? typed.texts : toTexts(layout, held)

  const write = (next: TypedParts) => {
    setTyped(next)
    onChange?.(next.value, next)
  }
  const type = (box: number, text: string) => {
    const changed = texts.with(box, text.replace(',', '.'))
    write({ texts: changed, value: toValue(layout, changed) })
  }
  const leave = () => {
    // A fraction then shows in the boxes that it fills. What is no number stays to be mended.
    const hasFraction = held !== 'NaN' && texts.some((text) => text.includes('.'))
    const counted = hasFraction ? toTexts(layout, held) : texts
    write({ texts: counted.map((text, box) => filledUp(layout, box, text)), value: counted.some(Boolean) ? held : '' })
  }

  return (
    <View
      {...notes}
      role="group"
      style={applyStyle('flex-row items-center')}
      testID={testID ?? `duration-input-field--${format}`}
    >
      {layout.fieldNames.map((unit, box) => {
        const placeholder = layout.placeholders[box] ?? ''
        const isLast = box === layout.fieldNames.length - 1
        return (
          <Fragment key={unit}>
            <TextArea
              hideErrorIcon
              aria-label={label ? `${label} ${placeholder}` : placeholder}
              autoFocus={autoFocus && box === 0}
              hasError={hasError}
              inputRef={(input) => {
                inputs.current[box] = input
              }}
              keyboardType="decimal-pad"
              onBlur={readOnly ? undefined : leave}
              onChangeText={(text) => type(box, text)}
              onSubmitEditing={() => (isLast ? onNext?.() : inputs.current[box + 1]?.focus())}
              placeholder={readOnly ? undefined : placeholder}
              readOnly={readOnly}
              returnKeyType="done"
              style={{ flex: placeholder.length }}
              testID={`duration-input--${unit}`}
              value={texts[box]}
              {...((!isLast || onNext) && NEXT_KEY)}
            />
            {layout.delimiters[box] && <Body style={applyStyle('px-1')}>{layout.delimiters[box]}</Body>}
          </Fragment>
        )
      })}
    </View>
  )
}

const MILLISECOND_DIGITS = 3

const isFraction = ({ fieldNames }: DurationLayout, box: number) => fieldNames[box] === 'milliseconds'

function toTexts(layout: DurationLayout, value: string) {
  return layout.toFormatted.map((count, box) => {
    if (value === '' || Number.isNaN(Number(value))) return ''
    const number = count(Number(value))
    return isFraction(layout, box) ? millisecondDigits(number, layout.placeholders[box]!.length) : String(number)
  })
}

/**
 * Milliseconds are typed as decimals: 5 is half a second. "7.5" hours go on in the minutes, in place of what stands there.
 * Nothing typed at all is no duration, rather than one of 0.
 */
function toValue(layout: DurationLayout, texts: readonly string[]) {
  if (texts.every((text) => text === '')) return ''
  const unitOf = (box: number) => layout.toMilliseconds[box]!(1)
  const broken = texts.findIndex((text) => text.includes('.'))
  const parts = texts.map((text, box) => {
    const number = Number(isFraction(layout, box) ? text.padEnd(MILLISECOND_DIGITS, '0') : text)
    const isReplaced = broken !== -1 && box > broken && !Number.isNaN(number)
    return isReplaced ? 0 : number * unitOf(box)
  })
  const sum = Math.round(parts.reduce((total, part) => total + part, 0))
  const finest = unitOf(texts.length - 1)
  return String(Math.floor(sum / finest) * finest)
}

function filledUp(layout: DurationLayout, box: number, text: string) {
  if (text === '') return ''
  const length = layout.requiredChars[box]!
  return isFraction(layout, box) ? text.padEnd(length, '0') : text.padStart(length, '0')
}
