/*
 * Lives through 40 seeds by default, each starting on 15 January 2027 at 8:00.
 */
import { ChangingFormDay } from './ChangingFormDay'
import { liveThrough } from './liveThrough'

liveThrough({
  name: 'a form that changes, from day %i on',
  begin: (seed) => new ChangingFormDay(seed),
  count: 40,
  clock: { now: new Date(2027, 0, 15, 8) },
})
