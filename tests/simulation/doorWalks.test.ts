/*
 * Runs six walks by default, since each counts as ten of 60 days.
 */
import { DoorWalk } from './DoorWalk'
import { liveThrough } from './liveThrough'

liveThrough({
  name: 'walk %i',
  begin: (seed) => new DoorWalk(seed),
  length: 10,
  clock: { doNotFake: ['setImmediate', 'queueMicrotask', 'nextTick'] },
})
