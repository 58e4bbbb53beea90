/*
 * Checks placeList with plain numbers: first whether a list goes under or over its button, then
 * how it stays within the window's width. Nothing is drawn.
 */
import { placeList } from './placeList'

/**
 * The largest list is 800 * 0.4 = 320 high. Room ends at 780, or at 500 above a keyboard of 300.
 */
const surroundings = { window: { width: 390, height: 800 }, insets: { top: 40, bottom: 20 }, keyboardHeight: 0 }
const buttonAt = (pageY: number) => ({ width: 350, height: 46, pageX: 20, pageY })

test.each([
  ['below its button', 100, 0, {}, { top: 148, maxHeight: 320 }],
  ['above a button in the lowest quarter, edge to edge', 600, 0, {}, { bottom: 200, maxHeight: 320 }],
  ['where a list of its height has room', 600, 0, { height: 100 }, { top: 648, maxHeight: 100 }],
  ['as far as the keyboard', 250, 300, {}, { top: 298, maxHeight: 202 }],
  ['over a button close to the keyboard', 400, 300, {}, { top: 180, maxHeight: 320 }],
  ['over a button behind the keyboard', 700, 300, {}, { top: 180, maxHeight: 320 }],
])('a list opens %s', (_, pageY, keyboardHeight, styles, place) => {
  const across = { left: 20, width: 350 }
  expect(placeList(buttonAt(pageY), styles, { ...surroundings, keyboardHeight })).toEqual({ ...across, ...place })
})

// At 350 a list 200 wide would reach 550 in a window of 390, so it moves to 190. A given left or
// right is kept.
test.each([
  [{ width: 200 }, { width: 200, left: 190 }],
  [
    { width: 200, right: 16 },
    { width: 200, right: 16 },
  ],
  [
    { width: 200, left: 8 },
    { width: 200, left: 8 },
  ],
])('a list with the style %p stays in the window', (styles, place) => {
  const button = { width: 24, height: 24, pageX: 350, pageY: 60 }
  expect(placeList(button, styles, surroundings)).toMatchObject(place)
})
