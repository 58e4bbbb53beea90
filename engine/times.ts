import { twoDigits } from './numbers.ts'

export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

/** When an entry starts or finishes. Other dates stand for their day. */
export class Moment extends Date {}

/** A time of day. */
export class ClockTime {
  readonly milliseconds: number

  /** After midnight the day begins again. */
  constructor(milliseconds: number) {
    this.milliseconds = ((milliseconds % DAY) + DAY) % DAY
  }

  toString() {
    const minutes = Math.floor(this.milliseconds / MINUTE)
    const hour = Math.floor(minutes / 60)
    return `${hour % 12 || 12}:${twoDigits(minutes % 60)} ${hour < 12 ? 'AM' : 'PM'}`
  }
}

/** It counts its milliseconds, and is no number of hours or minutes by itself. */
export class Duration {
  readonly milliseconds: number

  constructor(milliseconds: number) {
    this.milliseconds = milliseconds
  }

  toString() {
    const milliseconds = Math.abs(this.milliseconds)
    const [hours, minutes] = [Math.floor(milliseconds / HOUR), Math.floor((milliseconds % HOUR) / MINUTE)]
    const [seconds = '', ...fraction] = String((milliseconds % MINUTE) / 1000).split('.')
    const sign = this.milliseconds < 0 ? '-' : ''
    return `${sign}${hours}:${twoDigits(minutes)}:${[seconds.padStart(2, '0'), ...fraction].join('.')}`
  }
}

export type Time = ClockTime | Duration

export const isTime = (value: unknown): value is Time => value instanceof ClockTime || value instanceof Duration
