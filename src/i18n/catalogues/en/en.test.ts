/*
 * Compares the keys of the catalogue files in this directory with those of the merged `en`.
 */
import { readdirSync } from 'node:fs'

import { en } from '.'

test('every text reaches the app, and none is empty or hidden by another one under its key', () => {
  const files = readdirSync(__dirname).filter((name) => !/^(index|en\.test)\.ts$/.test(name))
  // Keys are not made unique here: one that stands in two files appears twice and breaks the
  // equality.
  const keys = files.flatMap((name) => Object.values<object>(jest.requireActual(`./${name}`)).flatMap(Object.keys))
  expect(keys.toSorted()).toEqual(Object.keys(en).toSorted())
  expect(Object.values(en).filter((text) => !text.trim())).toEqual([])
})
