/*
 * Types into a DurationInput as a user would and checks both the stored milliseconds and the texts
 * left in the boxes. Each table row opens a small page that holds the value, fills the boxes in
 * order and leaves them, since leaving is what pads and spreads the texts.
 */
import { fireEvent, render, screen } from '@testing-library/react-native'
import { useState } from 'react'

import { DurationInput } from './DurationInput'

let stored: string

async function open(format: string, first: string) {
  stored = first
  const Page = () => {
    const [value, setValue] = useState(first)
    // The new value has to come back as a prop: the input shows typed texts only while they belong
    // to the value that it is given.
    const store = (next: string) => {
      stored = next
      setValue(next)
    }
    return <DurationInput onChange={store} properties={{ 'duration-format': format }} value={value} />
  }
  await render(<Page />)
}

/**
 * The lookahead leaves out test ids with "button" in them, so that an index here is the index of a
 * unit.
 */
const boxes = () => screen.getAllByTestId(/^duration-input--(?!.*button)/)
const shown = () => boxes().map((box) => String(box.props['value']))

/** Types into each box in turn, and leaves it. */
async function fill(...texts: string[]) {
  for (const [index, text] of texts.entries()) {
    if (text) await fireEvent.changeText(boxes()[index]!, text)
    await fireEvent(boxes()[index]!, 'blur')
  }
}

// Columns are the format, the typed texts, the stored value and the texts shown after leaving. In
// 'hh:mm', 7 and 5 make 7 * 3600000 + 5 * 60000 = 25500000.
test.each<[string, string[], string, string[]]>([
  ['ss.SS', ['1', '05'], '1050', ['1', '05']],
  ['ss.SS', ['1', '5'], '1500', ['1', '50']],
  ['hh:mm', ['7', '5'], '25500000', ['7', '05']],
  ['hh:mm:ss', ['', '', '90'], '90000', ['', '', '90']],
  // Half an hour is 30 minutes, and half a second counts where there is a box for it.
  ['hh:mm', ['7.5', ''], '27000000', ['7', '30']],
  ['mm:ss.S', ['', '27,5', ''], '27500', ['0', '27', '5']],
  ['ss', ['1,5'], '1000', ['1']],
  ['mm', ['x'], 'NaN', ['x']],
  ['mm', ['1.2.3'], 'NaN', ['1.2.3']],
  // Nobody has run 0 seconds only because the field was passed by.
  ['mm:ss', ['', ''], '', ['', '']],
])('in %s, %p is a duration of "%s" ms and shows as %p', async (format, typed, value, texts) => {
  await open(format, '')
  await fill(...typed)
  expect(stored).toBe(value)
  expect(shown()).toEqual(texts)
})

// In 'ss.S', 1055 shows only 1 and 0, yet leaving the boxes must not cut the stored value down to
// 1000.
test.each([
  ['hh:mm:ss', '3725000', ['1', '2', '5'], ['1', '02', '05']],
  ['ss', '125000', ['125'], ['125']],
  ['ss.S', '1055', ['1', '0'], ['1', '0']],
  ['hh:mm', '-5400000', ['-1', '-30'], ['-1', '-30']],
  ['fortnights', '3725004', ['1', '2', '5', '004'], ['1', '02', '05', '004']],
])('in %s, %s ms show as %p, and stay the same when only looked at', async (format, value, texts, leftTexts) => {
  await open(format, value)
  expect(shown()).toEqual(texts)
  await fill(...texts.map(() => ''))
  expect(shown()).toEqual(leftTexts)
  expect(stored).toBe(value)
})

// The typed 5 belongs to "5000", which isn't the new "9000", so the boxes are filled from the
// value.
test('a duration that comes from elsewhere takes the place of what was typed', async () => {
  const { rerender } = await render(<DurationInput value="" />)
  await fireEvent.changeText(boxes()[0]!, '5')
  await rerender(<DurationInput value="9000" />)
  expect(shown()).toEqual(['9'])
})
