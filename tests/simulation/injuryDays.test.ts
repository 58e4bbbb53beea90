/*
 * Lives through 40 seeds by default, each from 8:00 on 15 January 2027.
 */
import { InjuryDay } from './InjuryDay'
import { liveThrough } from './liveThrough'

liveThrough({
  name: 'injuries and their treatments, day %i',
  begin: (seed) => new InjuryDay(seed),
  count: 40,
  clock: { now: new Date(2027, 0, 15, 8) },
})
