/*
 * Checks how `FormState` tells readers of a change, holds typed text back, lays values over each
 * other and decides whether anything has changed. Each test builds its own form, and fake timers
 * let the pause after typing be stepped through by hand.
 */
import { autorun } from 'mobx'

import { FormState } from './FormState'

const TIMES = { __startTime: 0, __finishTime: 0 }

beforeEach(() => jest.useFakeTimers())

test('one written value reaches those who read it, and one cell only those of that cell', () => {
  const form = new FormState({ ...TIMES, Weight: '70', Height: '180', Load: ['1', '2'] })
  const seen: unknown[] = []
  for (const path of ['Weight', 'Height', 'Load[0]', 'Load[1]']) autorun(() => seen.push(form.valueAt(path)))
  // Each `autorun` has run once already and noted its first value; only what comes after counts.
  seen.length = 0
  form.setFieldValue('Weight', '71')
  form.setFieldValue('Load[1]', '3')
  expect(seen).toEqual(['71', '3'])
  // Row 3 is written into a list of two, so the skipped row 2 is filled with null.
  form.setFieldValue('Load[3]', '9')
  expect(form.values['Load']).toEqual(['1', '3', null, '9'])
})

test('what is typed is there to lose at once, and in the form a moment after editing has ended or when it is needed', () => {
  const form = new FormState({ ...TIMES, Notes: null, Name: '' })
  const type = (path: string, text: string) => form.keepTyped(path, text, () => form.setFieldValue(path, text))
  type('Notes', 'so')
  type('Notes', 'sore')
  expect(form.dirty).toBe(true)
  form.endTyping('Notes')
  // One millisecond short of the pause of 300, the form still holds the old value.
  jest.advanceTimersByTime(299)
  expect(form.values['Notes']).toBeNull()
  jest.advanceTimersByTime(1)
  expect(form.values['Notes']).toBe('sore')

  type('Notes', 'fine')
  type('Name', 'Anna')
  // Editing hasn't ended for either text, so no timer is running: only `flush` writes them.
  form.flush()
  expect(form.values).toMatchObject({ Notes: 'fine', Name: 'Anna' })
})

test('values that arrive late are laid over those held by then', () => {
  const form = new FormState({ ...TIMES, Minutes: '', Load: '' })
  form.setFieldValue('Minutes', '60')
  form.setValues({ Load: '300' })
  expect(form.values).toMatchObject({ Minutes: '60', Load: '300' })
})

test('a form is changed while it differs from what it started with, and no value equals the empty text', () => {
  const form = new FormState({ ...TIMES, Notes: null, Areas: ['a'], Laps: 0, Times: [5000, null] })
  form.setFieldValue('Notes', '')
  // 0 and the empty text differ, so this alone makes the form dirty; Notes going from null to ''
  // doesn't.
  form.setFieldValue('Laps', '')
  expect(form.dirty).toBe(true)
  // As inputs give back what an entry was read with.
  form.setFieldValue('Laps', '0')
  form.setFieldValue('Times', ['5000', ''])
  form.setFieldValue('Areas', ['a'])
  expect(form.dirty).toBe(false)
  form.setFieldValue('Areas[0]', 'b')
  expect(form.dirty).toBe(true)
  form.startFrom({ ...form.values })
  expect(form.dirty).toBe(false)
  // The reset leads to 'b', where the form was started anew, and not to the first 'a'.
  form.setFieldValue('Areas[0]', 'c')
  form.handleReset()
  expect(form.values['Areas']).toEqual(['b'])
})
