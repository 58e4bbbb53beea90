/*
 * Drives EnginePage through the life of its web page: requests made before loading, a page that is
 * replaced, one that stays silent and one that reports an error. openPage attaches a page that
 * really calculates and returns the list of scripts run in it, and start tells the engine that the
 * page has loaded. Timers are faked, so a long wait passes at once.
 */
import type { CalculationRequest } from './calculationRequest'
import { EnginePage } from './EnginePage'
import { openPage } from './pageForTests'

const formSchema = {
  id: 12,
  name: 'Training',
  children: [
    {
      children: [
        {
          children: [
            { value: { name: 'Minutes', formItemType: 'Number' } },
            { value: { name: 'Note', formItemType: 'Single Line Text' } },
            { value: { name: 'Hours', formItemType: 'Calculation', properties: { equation: 'Minutes / 60' } } },
            { value: { name: 'Age', formItemType: 'Age Calculation' } },
            { value: { name: 'Typo', formItemType: 'Calculation', properties: { equation: 'Minuts' } } },
          ],
        },
      ],
    },
  ],
}

/**
 * Characters that could end or break a script if the text were put into it unescaped.
 */
const note = '</script>\u2028"`${1}\\'

/**
 * The entry starts on the athlete's birthday, 15 March, so the age is exactly 27. Minutes of
 * '90.0' give 90 / 60 = 1.5 hours.
 */
const requestFor = (minutes: string): CalculationRequest => ({
  applicationId: 5,
  formSchema,
  eventForm: formSchema,
  currentUser: { permissions: [] },
  userEventIsAbout: { id: 7, username: 'ida', dateOfBirth: '2000-03-15' },
  entry: {
    rows: { 0: { Minutes: minutes, Note: note } },
    id: '-1',
    userId: '7',
    formId: '12',
    startTime: String(new Date(2027, 2, 15).getTime()),
  },
  aggregateData: {},
  isProfile: false,
})

const rowOf = async (reply: Promise<string>) => JSON.parse(await reply).rows[0]

beforeEach(() => jest.useFakeTimers())

it('calculates what was asked before the page had loaded, whatever people typed', async () => {
  const engine = new EnginePage()
  const [first, second] = [engine.calculate(requestFor('90.0')), engine.calculate(requestFor('30.0'))]
  const scripts = openPage(engine)
  // Attaching a page runs nothing yet; both requests wait for start.
  expect(scripts).toEqual([])
  engine.start()
  expect(await rowOf(second)).toEqual({ Minutes: '30.0', Note: note, Hours: '0.5', Age: '27', Typo: '' })
  expect(await rowOf(first)).toMatchObject({ Hours: '1.5' })
  expect(engine.problems).toEqual({ Typo: '"Minuts" is neither a field nor a function' })
  expect(scripts.join('')).not.toMatch(/<\/script|\u2028/)
})

it('puts a request again to the page that replaces a dead one', async () => {
  const engine = new EnginePage()
  // This page swallows its scripts, so the request is still open when it is replaced.
  engine.attach({ run: () => {}, reload: () => {}, goBack: () => {} })
  engine.start()
  const hours = rowOf(engine.calculate(requestFor('90.0')))
  engine.replace()
  openPage(engine)
  engine.start()
  expect(await hours).toMatchObject({ Hours: '1.5' })
})

it('gives up a page that does not answer', async () => {
  const engine = new EnginePage()
  engine.start()
  // The rejection is caught before time moves on, or it would count as unhandled.
  const answer = engine.calculate(requestFor('90.0')).catch((failure: unknown) => failure)
  await jest.advanceTimersByTimeAsync(60_000)
  expect(await answer).toMatchObject({ message: 'No answer from the calculation engine' })
  expect(engine.pageNumber).toBe(1)
})

it('passes on why the engine failed, and hears nothing else', async () => {
  jest.spyOn(console, 'error').mockImplementation()
  const engine = new EnginePage()
  openPage(engine)
  engine.start()
  // Text that is not JSON, holds null or names an unknown request is ignored without throwing.
  for (const text of ['null', 'x', '{"eventId":"unknown"}']) engine.receive(text)
  const { entry, ...request } = requestFor('90.0')
  // JSON.parse gets a number past the type of rows, which makes the calculation itself fail.
  await expect(engine.calculate({ ...request, entry: { ...entry, rows: JSON.parse('5') } })).rejects.toThrow(/./)
  // A page that answers with an error is kept; only silence had it replaced above.
  expect(engine.pageNumber).toBe(0)
})
