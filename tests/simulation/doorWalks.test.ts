import { DoorWalk } from './DoorWalk'

/** `npm run simulate` chooses others. */
const { FIRST_DAY = '1', DAYS = '60' } = process.env
/** Each takes as long as several days. */
const WALKS = Math.ceil(Number(DAYS) / 10)

beforeEach(() => {
  jest.useFakeTimers({ doNotFake: ['setImmediate', 'queueMicrotask', 'nextTick'] })
  for (const name of ['log', 'warn', 'error', 'info'] as const) jest.spyOn(console, name).mockImplementation()
})

afterEach(() => jest.useRealTimers())

test.each(Array.from({ length: WALKS }, (_, index) => Number(FIRST_DAY) + index))(
  'walk %i',
  async (seed) => {
    const walk = new DoorWalk(seed)
    const faults = await walk.live()
    // With all that led there.
    expect(faults.length > 0 ? [...faults, ...walk.diary] : []).toEqual([])
  },
  300_000,
)
