import { action, compareStructural, computed, makeObservable, observable, observableRef } from 'mobx'

import { type FormValues, isEmpty, isList } from '@/forms/engine'

import { asText } from './asText'
import { memberView } from './memberView'
import { cellPath, partAt, readPath, withPartAt } from './fieldPath'
import { pathAfter, type RowRemoval, withoutRow } from './rowRemoval'

export type HeldValue = FormValues[string]

/** The rows that were touched; true for all of them, and for a field without rows. */
export type TouchedMark = true | readonly number[]

/** What was typed into several boxes that make up one value. */
export interface TypedParts {
  texts: readonly string[]
  /** Of these texts; another value comes from elsewhere, and they no longer count. */
  value: string
}

interface TypedText {
  text: string
  /** What the form is going to hold for it. */
  value: unknown
  write: () => void
  timer?: ReturnType<typeof setTimeout>
}

/** How long after editing has ended a text is written. */
const TYPING_PAUSE = 300

/**
 * What an open form holds: an entry, or by `Values` the few things that another screen asks for. Whoever reads one of
 * the `values` while drawing is drawn again for that one alone; `all` is for who needs the whole. Nothing is checked
 * until `validateForm`.
 */
export class FormState<Values extends object = FormValues> {
  /** By form key. */
  readonly values: Readonly<Values>
  /** The same in a plain record, which stays as it is: a change makes a new one. */
  all: Readonly<Values>
  private readonly reportChanged: (key: string) => void
  /** By form key. */
  readonly errors = observable.map<string, string>()
  readonly touched = observable.map<string, TouchedMark>({}, { deep: false })
  /** Also where the user hasn't been: a save was refused. */
  showsAllErrors = false
  /** By path. A field's row can leave the screen while its texts make no value that would tell them again. */
  readonly typedParts = new Map<string, TypedParts>()
  /** What fields hold that the form doesn't ask for now, by form key. They are empty meanwhile. */
  aside: Partial<Values> = {}
  /** What it started with, or what is stored since then: other values are changes. */
  initialValues: Values
  /** The same of what lay aside. */
  private initialAside: Partial<Values> = {}
  private readonly rowFollowers = new Set<(removal: RowRemoval) => void>()
  private readonly typed = observable.map<string, TypedText>({}, { deep: false })
  private readonly check: (values: Readonly<Values>) => Record<string, string>

  constructor(
    initialValues: NoInfer<Values>,
    check: (values: Readonly<Values>) => Record<string, string> = () => ({}),
  ) {
    this.initialValues = initialValues
    this.all = initialValues
    const { view, reportChanged } = memberView(() => this.all)
    this.values = view
    this.reportChanged = reportChanged
    this.check = check
    makeObservable(this, {
      initialValues: observableRef,
      aside: observableRef,
      showsAllErrors: observableRef,
      all: observableRef,
      dirty: computed,
      setFieldValue: action,
      setFieldValues: action,
      setFieldTouched: action,
      touchChanges: action,
      removeRow: action,
      dropAside: action,
      replaceAside: action,
      setAside: action,
      takeBack: action,
      handleChange: action,
      setValues: action,
      showAllErrors: action,
      startFrom: action,
      rebase: action,
      keepAsStored: action,
      handleReset: action,
      validateForm: action,
      keepTyped: action,
      writeTyped: action,
      flush: action,
    })
  }

  /** There is something to lose: a change, or a text that is being typed. */
  get dirty() {
    return this.typed.size > 0 || Object.keys(this.all).some((key) => this.isChanged(key))
  }

  /** What the form holds and didn't start with. */
  get changes() {
    // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- each value stands under its own key
    return Object.fromEntries(Object.entries(this.all).filter(([key]) => this.isChanged(key))) as Partial<Values>
  }

  valueAt(path: string): Values[keyof Values] | undefined {
    const { key, rows } = readPath(path)
    if (rows.length === 0) return heldUnder(this.values, key)
    // Whoever draws one cell isn't drawn again for the others of its column.
    return computed(() => partAt(heldUnder(this.values, key), rows)).get()
  }

  /** What the form started with. */
  initialValueOf(key: string): Values[keyof Values] | undefined {
    return heldUnder(this.initialValues, key)
  }

  setFieldValue<Path extends keyof Values & string>(path: Path, value: Values[Path]) {
    this.setFieldValues([[path, value]])
  }

  setFieldValues(changes: Iterable<readonly [path: keyof Values & string, value: Values[keyof Values & string]]>) {
    this.write(this.withParts(changes))
  }

  setFieldTouched(path: string) {
    this.touched.set(...markAt(path, this.touched))
  }

  /** `touched`, with what is still being typed. */
  get allTouched(): ReadonlyMap<string, TouchedMark> {
    const marks = new Map(this.touched)
    for (const path of this.typed.keys()) marks.set(...markAt(path, marks))
    return marks
  }

  /** Where the form holds something else than it did before, the user has been. */
  touchChanges(before: Readonly<Partial<Values>>) {
    for (const [key, value] of Object.entries(this.all)) {
      const earlier = heldUnder(before, key)
      if (isSame(value, earlier)) continue
      if (!isList(value)) this.setFieldTouched(key)
      else
        value.forEach((part, row) => isSame(part, partAt(earlier, [row])) || this.setFieldTouched(cellPath(key, row)))
    }
  }

  /** Whether the user has entered something there. A column counts as a whole. */
  isTouched(path: string) {
    const { key, rows } = readPath(path)
    const [row] = rows
    const mark = this.touched.get(key)
    return row === undefined || mark === true ? mark !== undefined : Boolean(mark?.includes(row))
  }

  /** Takes a row out of its table. What belongs to a cell goes with it, or follows it up. */
  removeRow(removal: RowRemoval) {
    const { keys, rows } = removal
    // What is still being typed belongs to a row that may be another one afterwards.
    this.flush()
    this.write(withoutRow(this.all, removal))
    this.aside = withoutRow(this.aside, removal)
    const [row = 0, ...inRow] = rows
    // The columns count as touched: another date of the entry would bring back what an earlier one holds.
    for (const key of keys) {
      if (inRow.length === 0) this.removeMark(key, row)
      else this.setFieldTouched(cellPath(key, row))
    }
    const typedParts = [...this.typedParts]
    this.typedParts.clear()
    for (const [path, parts] of typedParts) {
      const moved = pathAfter(removal, path)
      if (moved !== undefined) this.typedParts.set(moved, parts)
    }
    for (const follow of this.rowFollowers) follow(removal)
  }

  /** For who is to write into a cell later. */
  followRows(follow: (removal: RowRemoval) => void) {
    this.rowFollowers.add(follow)
  }

  asideAt(path: string): Values[keyof Values] | undefined {
    const { key, rows } = readPath(path)
    return partAt(heldUnder<Partial<Values>>(this.aside, key), rows)
  }

  /** Nothing waits there any more. */
  dropAside(path: string) {
    if (this.asideAt(path) !== undefined) this.replaceAside(path)
  }

  replaceAside(path: string, value?: Values[keyof Values]) {
    const { key, rows } = readPath(path)
    this.aside = { ...this.aside, [key]: withPartAt(heldUnder<Partial<Values>>(this.aside, key), rows, value) }
  }

  setAside(path: string) {
    const held = this.valueAt(path)
    if (held === undefined || isBlank(held)) return
    this.replaceAside(path, held)
    this.writeAt(path, isList(held) ? held.map(() => '') : '')
  }

  /** What stands there by now is newer. */
  takeBack(path: string) {
    const held = this.valueAt(path)
    const aside = this.asideAt(path)
    this.dropAside(path)
    if (isBlank(aside) || !isBlank(held)) return
    // Rows may have been added.
    this.writeAt(path, isList(aside) && isList(held) ? held.map((cell, row) => aside[row] ?? cell) : aside)
  }

  /** What the user enters: it is touched from then on. */
  handleChange<Path extends keyof Values & string>(path: Path, value: Values[Path]) {
    this.setFieldValue(path, value)
    this.setFieldTouched(path)
  }

  /** Lays the given values over those held now. */
  setValues(changes: Readonly<Partial<Values>>) {
    this.write(changes)
  }

  showAllErrors() {
    this.showsAllErrors = true
  }

  /** Nothing of these values counts as a change any more. What was entered since they were read still does. */
  startFrom(values: Values) {
    this.initialValues = values
    this.initialAside = this.aside
    this.errors.clear()
    this.touched.clear()
    this.showsAllErrors = false
  }

  /** The same values are changes of others from now on. */
  rebase(values: Values) {
    this.initialValues = values
  }

  /** What a field holds now is stored, or needn't be: it is no change, and a reset leads back to it. */
  keepAsStored(key: string) {
    this.initialValues = { ...this.initialValues, [key]: heldUnder(this.all, key) ?? null }
  }

  /** Goes back to the values that the form started with. */
  handleReset() {
    // An input forgets its text only when that is written.
    this.flush()
    this.write(this.initialValues)
    this.aside = this.initialAside
    this.startFrom(this.initialValues)
  }

  validateForm() {
    const errors = this.check(this.all)
    this.errors.replace(errors)
    return errors
  }

  /** An input holds a text that the form doesn't have yet. `write` gives it to the form. */
  keepTyped(path: string, text: string, write: () => void, value: unknown = text) {
    clearTimeout(this.typed.get(path)?.timer)
    this.typed.set(path, { text, value, write })
  }

  /** `all`, with what is still being typed: for who keeps it without disturbing the inputs. */
  get allTyped(): Readonly<Values> {
    return { ...this.all, ...this.withParts([...this.typed].map(([path, { value }]) => [path, value])) }
  }

  /** What is being typed, for those who show it elsewhere; nothing once the form has it. */
  typedAt(path: string) {
    return this.typed.get(path)?.text
  }

  endTyping(path: string) {
    const text = this.typed.get(path)
    if (!text) return
    clearTimeout(text.timer)
    text.timer = setTimeout(() => this.writeTyped(path), TYPING_PAUSE)
  }

  /** Writes what was typed at the path without waiting. */
  writeTyped(path: string) {
    const text = this.typed.get(path)
    if (!text) return
    clearTimeout(text.timer)
    this.typed.delete(path)
    text.write()
  }

  /** Writes all that is still being typed. */
  flush() {
    for (const path of this.typed.keys()) this.writeTyped(path)
  }

  /** What the keys of these paths hold then. */
  private withParts(changes: Iterable<readonly [path: string, value: unknown]>) {
    const next: Record<string, unknown> = {}
    for (const [path, value] of changes) {
      const { key, rows } = readPath(path)
      const held = Object.hasOwn(next, key) ? next[key] : heldUnder(this.all, key)
      next[key] = rows.length > 0 ? withPartAt(held, rows, value) : value
    }
    return next
  }

  private isChanged(key: string) {
    return !isSame(heldUnder(this.all, key), heldUnder(this.initialValues, key))
  }

  private removeMark(key: string, row: number) {
    const mark = this.touched.get(key) ?? []
    if (mark === true) return
    const others = mark.filter((other) => other !== row)
    this.touched.set(
      key,
      others.map((other) => (other > row ? other - 1 : other)),
    )
  }

  private writeAt(path: string, value: unknown) {
    const { key, rows } = readPath(path)
    this.write({ [key]: withPartAt(heldUnder(this.all, key), rows, value) })
  }

  private write(changes: object) {
    const before = this.all
    this.all = { ...before, ...changes }
    for (const key of Object.keys(changes)) {
      if (heldUnder(before, key) !== heldUnder(this.all, key)) this.reportChanged(key)
    }
  }
}

/** The key of the path with its mark, once the user has been there as well. */
function markAt(path: string, marks: { get: (key: string) => TouchedMark | undefined }): [string, TouchedMark] {
  const { key, rows } = readPath(path)
  const [row] = rows
  const mark = marks.get(key) ?? []
  if (row === undefined || mark === true) return [key, true]
  return [key, mark.includes(row) ? mark : [...mark, row]]
}

const isBlank = (value: unknown): boolean => (isList(value) ? value.every(isBlank) : isEmpty(value))

/** Entries are read with numbers, and an input that was only visited may give the same one as text. */
function isSame(value: unknown, other: unknown): boolean {
  if (value === other || (isEmpty(value) && isEmpty(other))) return true
  if (isList(value) && isList(other)) {
    return value.length === other.length && value.every((part, index) => isSame(part, other[index]))
  }
  return typeof value === 'number' || typeof other === 'number'
    ? asText(value) === asText(other)
    : compareStructural(value, other)
}

/** An entry's form names its values at run time. */
const heldUnder = <Values extends object>(values: Values, key: string): Values[keyof Values] | undefined =>
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- for a key that isn't there, the result is undefined
  values[key as keyof Values]
