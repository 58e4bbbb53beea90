import { FormType, IEventService, IFormService } from '@/api'
import { Event, EventForm, klFormToSimpleJSON } from '@/forms/engine'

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

test('an entry that nobody has open gets what follows from its values, and from the entries that it links', async () => {
  const login = await signInToDemonstrationSite('martin.osei')
  const { user, applicationId = 0 } = login
  const formSchema = (await IFormService.getById(FormType.EVENT, INJURY_REPORT))!
  const form = new EventForm(klFormToSimpleJSON(formSchema))
  const [stored] = (await IEventService.getEventsOnForm(INJURY_REPORT)) ?? []
  const event = new Event(form.read(stored)!)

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
  const unknown = event.with({ values: { ...event.values, 'All Methods': null, 'Next Review': null } })
  const { values } = await recalculate(unknown, formSchema, sources, runner)
  expect(values).toMatchObject({
    Description: event.values['Description'],
    'Next Review': expect.any(String),
    'All Methods': expect.stringContaining('Massage'),
  })
})
