/*
 * Sets no count, so 60 seeds run by default, each starting at 8:00.
 */
import { liveThrough } from './liveThrough'
import { SimulatedDay } from './SimulatedDay'

liveThrough({
  name: 'day %i',
  begin: (seed) => new SimulatedDay(seed),
  clock: { now: new Date(2027, 0, 15, 8) },
})
