import { kelvoraAPI } from '@/api'
import { answerRequests, sentRequests } from '@/platform/http/double'

import { EventForm } from './EventForm'
import { klFormToSimpleJSON } from './klFormToSimpleJSON'

const form = new EventForm(
  klFormToSimpleJSON({
    id: 12,
    name: 'Wellness',
    children: [{ children: [{ children: [{ value: { name: 'Sleep', formItemType: 'Whole Number' } }] }] }],
  }),
)

beforeEach(() => {
  kelvoraAPI.setServer('example.org')
  kelvoraAPI.setSite('site')
  kelvoraAPI.setAppId('app')
  sentRequests.length = 0
})

const entryOf = (userId: number, sleep: number) => {
  const event = form.getDefaultEvent(userId, 1, 5)
  event.setValues({ values: { Sleep: sleep } })
  return event
}

test('a group is saved in one call, marked as entered in a grid', async () => {
  answerRequests(() => ({ body: [{ id: 100 }, { id: 101 }] }))
  await expect(form.saveEvents({ events: [entryOf(7, 8), entryOf(9, 6)] })).resolves.toEqual([{ id: 100 }, { id: 101 }])

  expect(sentRequests).toHaveLength(1)
  expect(sentRequests[0]).toMatchObject({
    path: '/site/api/v2/event/saveAll',
    body: {
      events: [
        { event: { type: 'event', value: { entryMode: 1, userId: '7', formId: '12', rows: { 0: { Sleep: '8' } } } } },
        { event: { type: 'event', value: { entryMode: 1, userId: '9', formId: '12', rows: { 0: { Sleep: '6' } } } } },
      ],
      metadata: { type: '0' },
    },
  })
})

test("a person's profile entry of the form is found, and saved under its own id", async () => {
  const value = form.getEventAsKLJSON({ event: entryOf(7, 8) }).value
  answerRequests(() => ({
    body: {
      profiles: [
        { ...value, formId: 3 },
        { ...value, id: '42' },
      ],
    },
  }))
  const profile = await form.getProfileEvent({ userId: 7 })
  expect(profile).toMatchObject({ id: 42, values: { Sleep: 8 } })

  await form.saveProfileEvent(12, { event: profile! }, profile!.id)
  expect(sentRequests.at(-1)?.body).toMatchObject({ formId: 12, formData: { id: 42, rows: { 0: { Sleep: '8' } } } })

  answerRequests(() => ({ body: {} }))
  await expect(form.getProfileEvent({ userId: 7 })).resolves.toBeNull()
})

test("previous entries are those before the server's time, and missing for who has none", async () => {
  const json = form.getEventAsKLJSON({ event: entryOf(7, 8) })
  answerRequests(() => ({ body: [json, null] }))
  const previous = await form.getPreviousMultipleEvents({ unixTime: 1000, userIds: [7, 9], offset: 50 })
  expect(previous).toEqual([expect.objectContaining({ userId: 7, values: { Sleep: 8 } }), null])
  expect(sentRequests[0]?.body).toEqual({ userIds: [7, 9], formId: 12, today: 1050 })
})

test('a failed save rejects with the account of the failure', async () => {
  answerRequests(() => ({ status: 500, body: 'Down' }))
  await expect(form.saveEvent({ event: entryOf(7, 8) })).rejects.toMatchObject({
    success: false,
    error: { type: 'NotOkayResponse', status: 500 },
  })
})
