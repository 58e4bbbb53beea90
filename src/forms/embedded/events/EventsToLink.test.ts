/*
 * Checks how EventsToLink keeps ticks and found records across searches, with a mocked `find` and
 * a new entry that links nothing yet. Its answers are queued in the order of the searches,
 * whatever is searched for.
 */
import { openViewModel } from '@/forms/engine/viewModel/formForTests'
import { fillForm } from '@/forms/entry/open/ReadyForm'
import { createRunner, emptySources } from '@/forms/entry/open/runnerForTests'

import { EmbeddedEvents, idsOf } from './EmbeddedEvents'
import { EventsToLink } from './EventsToLink'

const record = (eventId: number) => ({ eventId, eventDate: 0, userId: 1, enteredByName: null, values: {} })
const found = (...ids: number[]) => Promise.resolve(ids.map(record))

async function open() {
  const viewModel = openViewModel([{ name: 'Treatments', type: { type: 'FormRelatedEvent' }, formId: 105 }])
  const ready = await fillForm(viewModel, createRunner((row) => row).runner, emptySources)
  const events = new EmbeddedEvents(viewModel.selectedForm.formFields[0]!, ready)
  const find = jest.fn<ReturnType<typeof found>, []>()
  return { events, find, choice: new EventsToLink(events, find) }
}

test('what was ticked is linked, though a later search leaves it out', async () => {
  const { events, find, choice } = await open()
  find.mockReturnValueOnce(found(8, 9))
  await choice.fetchSuggestions()
  choice.handleCheckbox(8)
  find.mockReturnValueOnce(found(10, 11))
  await choice.fetchSuggestions()
  // 10 and 11 are added to the 8 that this search didn't find, giving 8, 10, 11. Unticking 11 then
  // leaves 8 and 10.
  choice.toggleAllChecked()
  choice.handleCheckbox(11)
  expect(choice).toMatchObject({ selectedEvents: [8, 10], hasChanged: true, isAllChecked: false })
  await choice.handleLinkEvents()
  // Records of the last search precede those found earlier, so 10 comes before 8 although 8 was
  // ticked first.
  expect(idsOf(events.value)).toEqual([10, 8])
})

test('the answer to an earlier search comes too late', async () => {
  jest.spyOn(console, 'warn').mockReturnValue()
  const { find, choice } = await open()
  const slow = Promise.withResolvers<Awaited<ReturnType<typeof found>>>()
  find.mockReturnValueOnce(slow.promise).mockReturnValueOnce(found(9))
  const first = choice.fetchSuggestions()
  await choice.fetchSuggestions()
  // The first search fails after the second has succeeded. Its failure must neither show nor
  // replace the 9 that was found.
  slow.reject(new Error('No connection'))
  await first
  expect(choice).toMatchObject({ isLoading: false, failure: null })
  expect(idsOf(choice.eventsToLink)).toEqual([9])
})
