import { compareStructural } from 'mobx'

import type { EventValue } from './Event'
import { isEmpty } from './values'

/** Of a table. */
export interface Row {
  /** What is entered tells which row it is: rows have no ids. */
  readonly entered: readonly EventValue[]
  /** Nobody's change: it follows from the rest. */
  readonly calculated: readonly EventValue[]
}

type Rows = readonly Row[]
type Texts = readonly string[]
type Places = readonly number[]
type MergeCell = (before: EventValue, own: EventValue, others: EventValue, column: number) => EventValue

/**
 * The rows with what two people have changed, each in its own copy. What both have is merged cell by cell. What one has
 * deleted stays only if the other has changed it, and what one has added stands behind the row that it followed. Where the rows
 * are those of several tables, `tables` says which one each column belongs to.
 */
export function mergeRows(
  before: Rows,
  own: Rows,
  others: Rows,
  mergeCell: MergeCell,
  tables: readonly number[] = [],
): Rows {
  const [ownPlaces, othersPlaces] = [findRows(before, own), findRows(before, others)]
  const [ownAdded, othersAdded] = [addedRows(own, ownPlaces), addedRows(others, othersPlaces)]
  const merged = before.map((row, index) => {
    const [ownRow, othersRow] = [own[ownPlaces[index] ?? -1], others[othersPlaces[index] ?? -1]]
    if (!ownRow || !othersRow) {
      const left = ownRow ?? othersRow
      return left && differencesIn([row], [left]) > 0 ? left : []
    }
    const entered = row.entered.map((cell, column) =>
      mergeCell(cell, ownRow.entered[column] ?? null, othersRow.entered[column] ?? null, column),
    )
    return { entered, calculated: ownRow.calculated }
  })
  return [[], ...merged].flatMap((row, index) =>
    [row, withAdded(othersAdded[index] ?? [], ownAdded[index] ?? [], tables)].flat(),
  )
}

/** What each has added to other tables stands in the same rows, as each of them has seen it. */
function withAdded(others: Rows, own: Rows, tables: readonly number[]): Rows {
  const isIn = (row: Row, table: number) => textsOf(row).some((text, column) => text && tables[column] === table)
  const isBeside = (row: Row, index: number) => {
    const other = others[index]
    return !other || !tables.some((table) => isIn(row, table) && isIn(other, table))
  }
  if (tables.length === 0 || !own.every(isBeside)) return [...others, ...own]
  const filled = own.map(({ entered, calculated }, index) => ({
    entered: fill(entered, others[index]?.entered),
    calculated: fill(calculated, others[index]?.calculated),
  }))
  return [...filled, ...others.slice(own.length)]
}

const fill = (cells: readonly EventValue[], rest: readonly EventValue[] = []) =>
  cells.map((cell, column) => (isEmpty(cell) ? (rest[column] ?? '') : cell))

/** The former rows, and those of the others that hold all of a row that was sent from here. */
export function withArrived(before: Rows, sent: Rows, others: Rows): Rows {
  const added = addedRows(others, findRows(before, others)).map((rows) =>
    rows.flatMap((row) => sent.find((known) => holdsAll(textsOf(row), textsOf(known))) ?? []),
  )
  return [[], ...before].flatMap((row, index) => [row, added[index] ?? []].flat())
}

const holdsAll = (texts: Texts, known: Texts) =>
  known.some(Boolean) && known.every((text, column) => !text || text === texts[column])

/** By the number of former rows that stand before them. */
function addedRows(rows: Rows, places: Places) {
  const added: Row[][] = [[], ...places.map(() => [])]
  let former = 0
  for (const [index, row] of rows.entries()) {
    const known = places.indexOf(index)
    if (known >= 0) former = known + 1
    else added[former]?.push(row)
  }
  return added
}

export const areSameRows = (rows: Rows, others: Rows) => compareStructural(rows.map(textsOf), others.map(textsOf))

/** How many filled cells have no equal one on the other side. */
const differencesIn = (rows: Rows, others: Rows) => missingIn(rows, others) + missingIn(others, rows)

/**
 * How many filled cells of the other rows have no equal one in these. A name alone says nothing: two people may enter the same
 * exercise.
 */
export function missingIn(rows: Rows, others: Rows) {
  const places = findRows(others, rows, false)
  return others.reduce((sum, other, index) => {
    const cells = textsOf(other)
    const row = rows[places[index] ?? -1]
    return sum + cells.filter(Boolean).length - compareCells(cells, row ? textsOf(row) : []).equal
  }, 0)
}

/**
 * Where each row stands in another version of its table, or -1. By name, a row may have changed but for its first cell. Its place
 * counts as well where no row has come, gone or moved.
 */
export function findRows(rows: Rows, others: Rows, byName = true): Places {
  const [texts, othersTexts] = [rows.map(textsOf), others.map(textsOf)]
  const isEqual = (row: number, other: number) => compareStructural(texts.at(row), othersTexts.at(other))
  // Most rows are as they were.
  const shorter = Math.min(rows.length, others.length)
  let [first, last] = [0, 0]
  while (first < shorter && isEqual(first, first)) first++
  while (last < shorter - first && isEqual(-1 - last, -1 - last)) last++
  const [changedRows, changedOthers] = [
    texts.slice(first, rows.length - last),
    othersTexts.slice(first, others.length - last),
  ]
  const changed = matchRows(changedRows, changedOthers, byName)
  const places = rows.map((_, row) => {
    if (row < first) return row
    if (row >= rows.length - last) return row + others.length - rows.length
    const place = changed[row - first] ?? -1
    return place < 0 ? -1 : place + first
  })
  const hasMoved = rows.length !== others.length || places.some((place, row) => place >= 0 && place !== row)
  if (hasMoved) return places
  return places.map((place, row) => (place < 0 && isCorrected(texts[row], othersTexts[row], byName) ? row : place))
}

/**
 * Whether a table's rows can be merged where the entry's whole rows stand in two other versions. Not so if somebody has moved
 * them alone, or if both have put another row into the same place: one would be lost.
 */
export function fitPlaces(before: Rows, versions: readonly { rows: Rows; places: Places }[]) {
  const equalAt = (rows: Rows, places: Places) =>
    before.reduce((sum, row, index) => sum + compareCells(textsOf(row), textsAt(rows, places[index])).equal, 0)
  if (versions.some(({ rows, places }) => equalAt(rows, places) < equalAt(rows, findRows(before, rows)))) return false
  return (versions[0]?.places ?? []).every((_, index) => {
    const former = textsAt(before, index)
    const [own, others] = versions.map(({ rows, places }) => textsAt(rows, places[index]))
    if (!own || !others || versions.some(({ places }) => places[index] === -1)) return true
    const isClash = areDifferent(own, former) && areDifferent(others, former) && areDifferent(own, others)
    return !isClash || (isCorrected(former, own) && isCorrected(former, others))
  })
}

const textsAt = (rows: Rows, place = -1): Texts => (rows[place] ? textsOf(rows[place]) : [])

const areDifferent = (one: Texts, other: Texts) =>
  Array.from({ length: Math.max(one.length, other.length) }).some(
    (_, column) => (one[column] || '') !== (other[column] || ''),
  )

/**
 * Whoever writes into a row means that one: at the same place it is the same if half of it is as it was, or its name, or if it
 * holds a single cell. Where more has changed, it may be another one.
 */
function isCorrected(former: Texts = [], texts: Texts = [], byName = true) {
  if (haveSameName(former, texts)) return byName
  const isAlone = [former, texts].every((cells) => cells.filter(Boolean).length === 1)
  const { equal, filled } = compareCells(former, texts)
  return isAlone || (equal > 0 && equal * 2 >= filled)
}

const haveSameName = ([name]: Texts, [other]: Texts) => Boolean(name) && name === other

/** So that as many cells as possible are equal, and no row has overtaken another one. */
function matchRows(rows: readonly Texts[], others: readonly Texts[], byName: boolean) {
  /** How alike so many first rows of both are at best. */
  const likeness = [[0, ...others.map(() => 0)]]
  const upTo = (row: number, other: number) => likeness[row]?.[other] ?? 0
  for (const [row, cells] of rows.entries()) {
    const line = [0]
    likeness.push(line)
    for (const [other, otherCells] of others.entries()) {
      const own = likenessOf(cells, otherCells, byName)
      line.push(Math.max(own && own + upTo(row, other), upTo(row, other + 1), upTo(row + 1, other)))
    }
  }
  const places = rows.map(() => -1)
  let [row, other] = [rows.length, others.length]
  while (row > 0 && other > 0) {
    if (upTo(row, other) === upTo(row - 1, other)) row--
    else if (upTo(row, other) === upTo(row, other - 1)) other--
    else places[--row] = --other
  }
  return places
}

/**
 * 0 for two that may be different rows: a double that people see is better than a number in the wrong row. Several sets of
 * one exercise are much alike, so a row that is as it was tells more than two that would have been changed.
 */
function likenessOf(texts: Texts, others: Texts, byName: boolean) {
  const { equal, filled } = compareCells(texts, others)
  const isSame = (byName && haveSameName(texts, others)) || equal * 2 > filled
  if (isSame) return compareStructural(texts, others) ? 3 * equal : equal
  return [...texts, ...others].some(Boolean) ? 0 : 1
}

function compareCells(texts: Texts, others: Texts) {
  let [equal, filled] = [0, 0]
  for (const [column, text] of texts.entries()) {
    if (!text || !others[column]) continue
    filled++
    if (text === others[column]) equal++
  }
  return { equal, filled }
}

const textsOf = ({ entered }: Row): Texts => entered.map((cell) => (isEmpty(cell) ? '' : textOf(cell)))

/** A number may have been typed, or read. */
export const textOf = (value: unknown) => (value instanceof Date ? String(value.getTime()) : String(value))
