import { startTransition, useEffect, useEffectEvent, useRef, useState } from 'react'

import { clip, isApart, isSameWindow, isWithin, nextWindow, type RowWindow } from '@/components'

/** The rows that exist. All but those of `whole` are sketches. */
interface DrawnRows extends RowWindow {
  whole: RowWindow
  /** Somebody has jumped to where no row was, so none that can be seen stays from before. */
  areNew: boolean
}

/** So many rows may stay on either side of those that can be seen. */
const KEPT = 100

/** Rows come and go in pieces. Each costs a frame, so it holds as many as one has time for. */
const PIECE = 5

/** So many rows stand ready for whoever scrolls on. More would keep a phone busy just when somebody begins to type. */
const READY = { margin: 10, piece: PIECE, kept: KEPT }

/**
 * A moving list has sketches beyond what can be seen. With fewer than `soon` it draws up to `most` when a frame has time
 * for them, and with fewer than `now` at once.
 */
const SKETCHED = { now: 4, soon: 12, most: 24 }

/** In rows per millisecond. Above it, sketches are all that somebody can read. */
const FAST = 0.015

/** When no row has passed by for so long, the list is at rest. In milliseconds. */
const REST = 150

const join = (one: RowWindow, other: RowWindow): RowWindow =>
  isApart(one, other) ? other : { start: Math.min(one.start, other.start), end: Math.max(one.end, other.end) }

/**
 * Which rows of a list exist: those around the ones that can be seen. A list that moves faster than its rows are drawn
 * gets sketches of them first. `getSeen` gives nothing while the list is on its way to another place.
 */
export function useDrawnRows(count: number, first: () => RowWindow, getSeen: () => RowWindow | undefined) {
  const [drawn, setDrawn] = useState<DrawnRows>(() => ({ ...first(), whole: first(), areNew: false }))
  /** What has been asked for, and what is on the screen. They differ while rows are being drawn. */
  const windows = useRef({ wanted: drawn, shown: drawn })
  const draw = (rows: RowWindow, whole: RowWindow, areNew = false) => {
    windows.current.wanted = { ...rows, whole: clip(whole, rows), areNew }
    setDrawn(windows.current.wanted)
  }

  /** Told by the rows that pass: a list also scrolls to keep its place. */
  const pace = useRef({ first: 0, passedAt: 0, speed: 0 })
  const [isMoving, setMoving] = useState(false)
  const notePace = (seen: RowWindow) => {
    const { first: before, passedAt } = pace.current
    if (seen.start === before) return
    const now = Date.now()
    pace.current = { first: seen.start, passedAt: now, speed: Math.abs(seen.start - before) / (now - passedAt) }
    setMoving(true)
  }

  const follow = (seen: RowWindow) => {
    // Scrolling can call the function of a list that is still being drawn, so `drawn` tells nothing here.
    const { wanted, shown } = windows.current
    const around = (margin: number) =>
      clip({ start: seen.start - margin, end: seen.end + margin }, { start: 0, end: count })
    const pause = Date.now() - pace.current.passedAt
    const moves = pause < REST
    const withSketches = () => join(shown, around(SKETCHED.most))
    if (moves && !isWithin(around(SKETCHED.now), shown)) {
      draw(withSketches(), shown.whole, isApart(seen, shown))
      return
    }
    // Keys and fingers come first. To begin again at each of them would never end.
    if (wanted !== shown) return
    if (moves && !isWithin(around(SKETCHED.soon), shown)) {
      startTransition(() => draw(withSketches(), shown.whole))
      return
    }
    if (Math.min(pace.current.speed, 1 / pause) > FAST) return
    const whole = nextWindow(shown.whole, seen, count, READY)
    const kept = clip(shown, around(KEPT))
    if (!isSameWindow(shown.whole, whole)) {
      startTransition(() => draw(join(shown, whole), whole))
    } else if (!moves && !isSameWindow(shown, kept)) {
      const left = { start: Math.min(kept.start, shown.start + PIECE), end: Math.max(kept.end, shown.end - PIECE) }
      startTransition(() => draw(left, whole))
    }
  }
  const followLatest = useEffectEvent(() => {
    const seen = getSeen()
    if (seen) follow(seen)
  })
  useEffect(() => {
    windows.current.shown = drawn
    // Not before what is there has been painted.
    const timer = setTimeout(() => followLatest(), 30)
    return () => clearTimeout(timer)
  })
  useEffect(() => {
    if (!isMoving) return undefined
    const timer = setInterval(() => {
      followLatest()
      setMoving(Date.now() - pace.current.passedAt < REST)
    }, REST / 3)
    return () => clearInterval(timer)
  }, [isMoving])

  return {
    drawn,
    /** Draws only these, and follows on from there. */
    drawOnly: (rows: RowWindow) => draw(rows, rows, true),
    onScroll: () => {
      const seen = getSeen()
      if (!seen) return
      notePace(seen)
      follow(seen)
    },
  }
}
