import { HealthDays } from './HealthDays'

/** `npm run simulate` chooses others. */
const { FIRST_DAY = '1', DAYS = '40' } = process.env

beforeEach(() => {
  jest.useFakeTimers()
  jest.spyOn(console, 'log').mockImplementation()
  jest.spyOn(console, 'warn').mockImplementation()
})

afterEach(() => jest.useRealTimers())

test.each(Array.from({ length: Number(DAYS) }, (_, index) => Number(FIRST_DAY) + index))(
  'health data from day %i on',
  async (seed) => {
    const days = new HealthDays(seed)
    const faults = await days.live()
    // With all that led there.
    expect(faults.length > 0 ? [...faults, ...days.diary] : []).toEqual([])
  },
  // On a busy machine.
  300_000,
)
