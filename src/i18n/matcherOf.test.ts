/*
 * Checks which searches find a thing by its texts, across letter case, accents, widths of letters
 * and the order of words.
 */
import { matcherOf } from './matcherOf'

// '김민준' is found in "민준 김" because the parts of a text are also tried joined in either order; no
// two parts of "美咲 佐藤" make '佐々木美咲'. A search of blanks has no words, and so matches everything,
// even a text that is undefined.
test.each([
  ['wellness ', ['Daily Wellness'], true],
  ['ankle sprain', ['Ankle joint sprain/ ligament injury'], true],
  ['SPRAIN ankle', ['Left ankle', 'Sprain'], true],
  ['ankle fracture', ['Ankle joint sprain'], false],
  ['munoz', ['Ana Muñoz'], true],
  ['Muñoz', ['ANA MUNOZ'], true],
  ['sorensen lukasz', ['Łukasz Sørensen'], true],
  ['o’brien', ["Tom O'Brien"], true],
  ['やり', ['やり投げ'], true],
  ['１００　Ｆｒｅｅ', ['100 m Freestyle'], true],
  ['ﾊﾞﾀﾌﾗｲ', ['バタフライ'], true],
  ['김', ['김민준'], true],
  ['김민준', ['민준', '김'], true],
  ['佐々木美', ['美咲 佐々木'], true],
  ['佐々木美咲', ['美咲', '佐藤'], false],
  ['  ', [undefined], true],
])('"%s" in %j: %p', (search, texts, isFound) => {
  expect(matcherOf(search)(...texts)).toBe(isFound)
})
