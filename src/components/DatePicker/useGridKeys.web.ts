import { type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react'

import type { GridMoves } from './useGridKeys'

/** The Tab key stops once at a grid, at its current cell. From there the arrows lead to the others. */
export const useGridKeys = ({ columns, move, turnPage }: GridMoves) => {
  const current = useRef<HTMLElement>(null)
  const [moves, setMoves] = useState(0)
  const focusCell = () => setMoves((count) => count + 1)

  useLayoutEffect(() => {
    if (moves > 0) current.current?.focus()
  }, [moves])

  const keys = new Map([
    ['ArrowLeft', () => move(-1)],
    ['ArrowRight', () => move(1)],
    ['ArrowUp', () => move(-columns)],
    ['ArrowDown', () => move(columns)],
    ['PageUp', () => turnPage(-1)],
    ['PageDown', () => turnPage(1)],
  ])
  const onKeyDown = (event: KeyboardEvent) => {
    const act = keys.get(event.key)
    if (!act) return
    event.preventDefault()
    act()
    focusCell()
  }
  return {
    grid: { onKeyDown },
    cell: (isCurrent: boolean) => ({ focusable: isCurrent, ref: isCurrent ? current : null }),
    focusCell,
  }
}
