/*
 * Fills in forms of a demonstration site and compares what the real engine script makes of them
 * with known results. One site, started before the cases and closed after them, serves them all,
 * while each case signs in anew and gets its own view model, engine and page. The answers are
 * written as an entry, go through the store to the engine running in a bare Node context, and are
 * read back by the view model.
 */
import { FormType, IFormService } from '@/api'
import { createFormViewModel, escapedName, EventForm, klFormToSimpleJSON } from '@/forms/engine'

import { signInToDemonstrationSite, startDemonstrationSite } from '../../../../tests/demonstrationSite'
import { CalculationsStore } from './CalculationsStore'
import { EnginePage } from './EnginePage'
import { openPage } from './pageForTests'

/** The demonstration site's forms calculate as people fill them, with what the site knows of earlier entries. */

let site: Awaited<ReturnType<typeof startDemonstrationSite>>

beforeAll(async () => {
  site = await startDemonstrationSite()
})

afterAll(() => site.close())

async function calculate(formId: number, answers: Record<string, string | string[]>) {
  const { user, applicationId = 0, ...rights } = await signInToDemonstrationSite('maya.thornton')
  const formSchema = await IFormService.getById(FormType.EVENT, formId)
  if (!formSchema) throw new Error('The site gave no form')
  const form = await createFormViewModel({
    formSchema,
    eventFormModel: new EventForm(klFormToSimpleJSON(formSchema)),
    eventIsAboutUser: user,
    user,
    userId: user.id,
    enteredById: user.id,
    formId,
    applicationId,
    restrictionPolicies: [],
    isGroupEntry: false,
  })
  // Months count from zero, so this is 15 June 2027. The start and finish times below are read
  // from the draft only after this call.
  form.setupNewEvent(new Date(2027, 5, 15))

  const engine = new EnginePage()
  openPage(engine)
  // The page must be attached first: without a view, starting would skip the engine's script
  // silently and still count as loaded.
  engine.start()
  const parts = { engine, user: { user, applicationId, ...rights }, accounts: { currentAccount: null } }
  const store = new CalculationsStore({ ...parts, offline: { isOfflineMode: false } })
  const times = { __startTime: form.draftEvent.startTime, __finishTime: form.draftEvent.finishTime }
  const entry = form.writeForCalculation({ ...times, ...answers })
  const result = entry && (await store.runCalculations(form, entry))
  if (!entry || !result?.value?.rows) throw new Error('Nothing was calculated')
  // Calculated values win over those sent; what the result leaves out stays as it was entered.
  return form.readCalculated({ ...entry.value, ...result.value })
}

// In form 103 the rows give 3 × 5 × 100 = 1500 and 4 × 8 × 62.5 = 2000, with a comma accepted as
// the decimal sign. The average is 162.5 / 2 = 81.25, shown as 81.3, so the empty third row
// doesn't count. Body weight is not among the answers, hence only the shape of the results that
// need it is checked.
it.each([
  [102, { Minutes: '90', 'Session RPE (1-10)': '7' }, { 'Training Load': '630' }],
  [
    101,
    { 'Sleep Quality': '8', Fatigue: 'Fresh', 'Muscle Soreness': 'None', Stress: 'Calm', 'Feeling Ill?': 'No' },
    { 'Wellness Score': '22.0', Readiness: 'Ready' },
  ],
  [
    103,
    { Sets: ['3', '4', ''], Reps: ['5', '8', ''], 'Weight (kg)': ['100', '62,5', ''] },
    {
      Volume: ['1500', '2000', ''],
      'Total Volume': '3500',
      'Average Weight': '81.3',
      Age: '24',
      'Last Body Weight (kg)': expect.stringMatching(/^\d\d\.\d$/),
      'Relative Strength': expect.stringMatching(/^\d\.\d\d$/),
    },
  ],
])('form %i', async (formId, answers, results) => {
  const expected = Object.entries(results).map(([name, result]) => [escapedName(name), result])
  expect(await calculate(formId, answers)).toMatchObject(Object.fromEntries(expected))
})
