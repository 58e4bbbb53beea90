import { type FocusEvent, type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react'

import type { CellKeys, GridPlace } from './useCellKeys'

export const placeInGrid = (place: GridPlace): object =>
  Object.fromEntries(Object.entries(place).map(([name, value]) => [`aria-${name}`, value]))

const CELLS = '[role=gridcell], [role=columnheader]'
const STOPS = 'a, button, [tabindex]'

/** By lines and columns. */
const STEPS: Readonly<Record<string, readonly [down: number, right: number]>> = {
  ArrowDown: [1, 0],
  ArrowUp: [-1, 0],
  ArrowRight: [0, 1],
  ArrowLeft: [0, -1],
}

const columnOf = (element: Element) => Number(element.closest('[aria-colindex]')?.getAttribute('aria-colindex'))
const lineOf = (element: Element) => Number(element.closest('[aria-rowindex]')?.getAttribute('aria-rowindex'))

/** What can have the focus: a cell, or else what it holds. */
const stopsIn = (grid: Element) =>
  [...grid.querySelectorAll<HTMLElement>(CELLS)].flatMap((cell) =>
    cell.matches(STOPS) ? cell : Array.from(cell.querySelectorAll<HTMLElement>(STOPS)),
  )

/** Below the header, if anything can be pressed there. */
function firstInSight(grid: Element, stops: readonly HTMLElement[]) {
  const { bottom = 0 } = grid.querySelector('[role=row]')?.getBoundingClientRect() ?? {}
  return stops.find((stop) => lineOf(stop) > 1 && stop.getBoundingClientRect().top >= bottom - 1) ?? stops[0]
}

/** The nearest one in that direction, in the same line or column. */
function findNext(from: Element, stops: readonly HTMLElement[], [down, right]: readonly [number, number]) {
  const distance = (stop: Element) => {
    const [lines, columns] = [lineOf(stop) - lineOf(from), columnOf(stop) - columnOf(from)]
    return down ? (columns === 0 ? lines * down : 0) : lines === 0 ? columns * right : 0
  }
  return stops
    .map((stop) => ({ stop, away: distance(stop) }))
    .filter(({ away }) => away > 0)
    .toSorted((one, other) => one.away - other.away)[0]?.stop
}

/** Brings a cell wholly into sight, beside the column that stays there. By itself, a browser leaves it beneath that one. */
function goTo(stop: HTMLElement, pinnedWidth: number) {
  stop.focus({ preventScroll: true })
  stop.style.scrollMarginLeft = `${pinnedWidth}px`
  stop.scrollIntoView({ block: 'nearest', inline: 'nearest' })
}

/** The Tab key stops once at a table, at the cell that had the focus last. From there the arrows lead to the others. */
export const useCellKeys = (pinnedWidth: number): CellKeys => {
  const grid = useRef<HTMLElement>(null)
  const current = useRef<HTMLElement>(undefined)
  const [hasStops, setHasStops] = useState(false)

  const stopAt = (wanted?: HTMLElement) => {
    if (!grid.current) return
    const stops = stopsIn(grid.current)
    // It may have been scrolled away.
    const kept = [wanted, current.current].find((stop) => stop && stops.includes(stop))
    current.current = kept ?? firstInSight(grid.current, stops)
    setHasStops(stops.length > 0)
    for (const stop of stops) {
      const tabIndex = stop === current.current ? 0 : -1
      if (stop.tabIndex !== tabIndex) stop.tabIndex = tabIndex
    }
  }
  useLayoutEffect(() => stopAt())

  const keys = {
    ref: grid,
    onFocus({ target }: FocusEvent<HTMLElement>) {
      if (target.closest(CELLS)) stopAt(target)
    },
    onKeyDown(event: KeyboardEvent<HTMLElement>) {
      const step = STEPS[event.key]
      const from = event.target
      if (!step || !grid.current || !(from instanceof Element) || !from.closest(CELLS)) return
      event.preventDefault()
      const next = findNext(from, stopsIn(grid.current), step)
      if (next) goTo(next, pinnedWidth)
    },
  }
  return { keys, hasStops }
}
