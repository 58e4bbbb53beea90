/*
 * Lives through 60 seeds by default, each starting at 8:00 on a fixed date.
 */
import { liveThrough } from './liveThrough'
import { TrainingDay } from './TrainingDay'

liveThrough({
  name: 'a training with a coach, day %i',
  begin: (seed) => new TrainingDay(seed),
  clock: { now: new Date(2027, 0, 15, 8) },
})
