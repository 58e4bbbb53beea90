import { TrainingDay } from './TrainingDay'

/** `npm run simulate` chooses others. */
const { FIRST_DAY = '1', DAYS = '60' } = process.env

beforeEach(() => {
  jest.useFakeTimers({ now: new Date(2027, 0, 15, 8) })
  jest.spyOn(console, 'log').mockImplementation()
  jest.spyOn(console, 'warn').mockImplementation()
})

afterEach(() => jest.useRealTimers())

test.each(Array.from({ length: Number(DAYS) }, (_, index) => Number(FIRST_DAY) + index))(
  'a training with a coach, day %i',
  async (seed) => {
    const day = new TrainingDay(seed)
    const faults = await day.live()
    // With all that led there.
    expect(faults.length > 0 ? [...faults, ...day.diary] : []).toEqual([])
  },
  // On a busy machine.
  300_000,
)
