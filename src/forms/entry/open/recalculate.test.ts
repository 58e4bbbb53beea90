/*
 * Recalculates entries that no form has open, with the calculation engine itself and a
 * demonstration site in the server's place, not with a rule made up for the test. The site is
 * started once and shared; each test signs in again through `openRecalculation`, which gives a
 * function with its sources and its runner already in place. The first test takes form and entry
 * from the site, the other two build small ones whose sums can be checked by hand.
 */
import { type FormSchema, FormType, IEventService, IFormService } from '@/api'
import { Event, EventForm, klFormToSimpleJSON } from '@/forms/engine'
import { column, entryOf, openViewModel } from '@/forms/engine/viewModel/formForTests'

import { signInToDemonstrationSite, startDemonstrationSite } from '../../../../tests/demonstrationSite'
import { CalculationsStore } from '../calculations/CalculationsStore'
import { EnginePage } from '../calculations/EnginePage'
import { openPage } from '../calculations/pageForTests'
import { recalculate } from './recalculate'
import { emptySources } from './runnerForTests'

const INJURY_REPORT = 104

let site: Awaited<ReturnType<typeof startDemonstrationSite>>

beforeAll(async () => {
  site = await startDemonstrationSite()
})

afterAll(() => site.close())

/**
 * Signing in comes first, as `recalculate` gives an entry back unchanged while `user` is null.
 * Forms are asked of the site, since `emptySources` would answer null for each.
 */
async function openRecalculation() {
  const login = await signInToDemonstrationSite('martin.osei')
  const { user, applicationId = 0 } = login
  const engine = new EnginePage()
  openPage(engine)
  engine.start()
  const person = {
    ...emptySources.user,
    ...login,
    user,
    applicationId,
    isAdmin: false,
    isCoach: true,
    isAthlete: false,
  }
  const runner = new CalculationsStore({
    engine,
    user: person,
    accounts: { currentAccount: null },
    offline: { isOfflineMode: false },
  })
  const sources = { ...emptySources, user: person, forms: { getFormById: IFormService.getById } }
  return (event: Event, formSchema: FormSchema) => recalculate(event, formSchema, sources, runner)
}

test('an entry that nobody has open gets what follows from its values, and from the entries that it links', async () => {
  const recalculateHere = await openRecalculation()
  const formSchema = (await IFormService.getById(FormType.EVENT, INJURY_REPORT))!
  const form = new EventForm(klFormToSimpleJSON(formSchema))
  const [stored] = (await IEventService.getEventsOnForm(INJURY_REPORT)) ?? []
  const event = new Event(form.read(stored)!)
  // Emptied first, so that whatever stands in these two fields afterwards was worked out here.
  // `Description` isn't calculated and has to come through as it was.
  const unknown = event.with({ values: { ...event.values, 'All Methods': null, 'Next Review': null } })
  const { values } = await recalculateHere(unknown, formSchema)
  expect(values).toMatchObject({
    Description: event.values['Description'],
    'Next Review': expect.any(String),
    'All Methods': expect.stringContaining('Massage'),
  })
})

test('what is calculated for a row of a table, and when it was entered, stands beside what was entered there', async () => {
  const recalculateHere = await openRecalculation()
  const { rawFormOriginalSchema } = openViewModel([
    column('Reps', { formItemType: 'Number' }),
    column('Double', { formItemType: 'Table Calculation', properties: { equation: 'Reps * 2' } }),
    column('Noted', { formItemType: 'Entered On' }),
  ])
  // The second row is a gap. The missing double of 5 has to land as '10' in the third row; with
  // the gap closed, it would stand in the second.
  const event = entryOf({ Reps: [4, '', 5], Double: ['8', '', ''], Noted: [7000, '', 9000] }, { id: 42, userId: 11 })
  const { values } = await recalculateHere(event, rawFormOriginalSchema)
  expect(values).toEqual({ Reps: [4, '', 5], Double: ['8', '', '10'], Noted: ['7000', '', '9000'] })
})

test('while the server cannot tell whom an entry is about, it is not sent with sums that are wrong by now', async () => {
  const recalculateHere = await openRecalculation()
  const { rawFormOriginalSchema } = openViewModel([
    { name: 'Reps', formItemType: 'Number' },
    { name: 'Double', formItemType: 'Calculation', properties: { equation: 'Reps * 2' } },
  ])
  const event = entryOf({ Reps: 4, Double: '0' }, { id: 42, userId: 11 })
  // Fails once only: the first call rejects instead of giving back the old '0', and the second
  // gets 4 * 2 = 8.
  await site.control('fault', { operation: 'person/getById', status: 503, times: 1 })
  await expect(recalculateHere(event, rawFormOriginalSchema)).rejects.toMatchObject({ status: 503 })
  expect((await recalculateHere(event, rawFormOriginalSchema)).values['Double']).toBe('8')
})
