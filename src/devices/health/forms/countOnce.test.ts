/*
 * Checks the day's total that is left after countOnce has removed what several devices counted at
 * the same time.
 */
import { countOnce } from './countOnce'

/**
 * The device name is also the bundle identifier, by which countOnce groups samples. The times are
 * hours of one day.
 */
const counted = (device: string, quantity: number, from: number, to: number) => ({
  uuid: `${device} ${from}`,
  startDate: new Date(2027, 0, 3, from),
  endDate: new Date(2027, 0, 3, to),
  sourceRevision: { source: { name: device, bundleIdentifier: device } },
  quantity,
  unit: 'count',
})

// In the third case the watch has more and counts whole; half of the phone's two hours is free,
// which adds 1950 to 4000.
test.each<[string, Parameters<typeof counted>[], number]>([
  [
    'of one device all count, also those entered without a duration',
    [
      ['phone', 900, 8, 9],
      ['phone', 50, 8, 8],
    ],
    950,
  ],
  [
    'phone and watch count the same walk',
    [
      ['phone', 3900, 8, 9],
      ['watch', 4000, 8, 9],
    ],
    4000,
  ],
  [
    'the phone counts on while the watch is charged',
    [
      ['phone', 3900, 8, 10],
      ['watch', 4000, 8, 9],
    ],
    5950,
  ],
  [
    'two apps add nothing to the watch',
    [
      ['a', 10, 8, 9],
      ['b', 20, 8, 9],
      ['watch', 4000, 7, 9],
    ],
    4000,
  ],
  [
    'an hour that watch and app have counted is taken from the phone once',
    [
      ['watch', 4000, 8, 9],
      ['app', 3900, 8, 9],
      ['phone', 3000, 8, 11],
    ],
    6000,
  ],
])('%s', (_, samples, total) => {
  const quantities = countOnce(samples.map((sample) => counted(...sample))).map(({ quantity }) => quantity)
  expect(quantities.reduce((sum, quantity) => sum + quantity)).toBe(total)
})
