/** One day, or what else people live through. What happens follows from its seed. */
interface Simulated {
  /** All that happened, in its order. */
  readonly diary: readonly string[]
  /** Gives what went wrong. */
  live(): Promise<readonly unknown[]>
}

interface Lives {
  /** As tests are named, with the seed's place. */
  name: string
  begin: (seed: number) => Simulated
  /** How many there are unless `npm run simulate` says so. */
  count?: number
  /** One takes as long as so many days. */
  length?: number
  clock?: Parameters<typeof jest.useFakeTimers>[0]
}

/** Has a test live through each of them. `npm run simulate` chooses how many, and from which seed on. */
export function liveThrough({ name, begin, count = 60, length = 1, clock }: Lives) {
  const { FIRST_DAY = '1', DAYS = String(count) } = process.env
  const seeds = Array.from({ length: Math.ceil(Number(DAYS) / length) }, (_, index) => Number(FIRST_DAY) + index)

  beforeEach(() => {
    jest.useFakeTimers(clock)
    for (const level of ['log', 'warn', 'error', 'info'] as const) jest.spyOn(console, level).mockImplementation()
  })

  afterEach(() => jest.useRealTimers())

  test.each(seeds)(
    name,
    async (seed) => {
      const simulated = begin(seed)
      const faults = await simulated.live()
      // With all that led there.
      expect(faults.length > 0 ? [...faults, ...simulated.diary] : []).toEqual([])
    },
    // On a busy machine.
    300_000,
  )
}
