/*
 * Captures the background task as it is defined, then calls it with different payloads to see what
 * reaches the message handler and what the response handler. Both write into one list, so the
 * final check covers order as well as content.
 */
import { Platform } from 'react-native'

import { notifications } from './index'
import { push } from '../push/index'

type Task = (body: { data: object }) => Promise<void>
let mockTask: Task
let mockState = 'background'

jest.mock('expo-task-manager', () => ({
  defineTask: (_: string, task: Task) => {
    mockTask = task
  },
}))
jest.mock('expo-notifications', () => ({ registerTaskAsync: async () => null, setNotificationHandler: () => {} }))
jest.mock('../lifecycle', () => ({
  lifecycle: {
    // A getter, so that the task sees the later change of `mockState`.
    get state() {
      return mockState
    },
  },
}))

it('hands the app the messages that nobody has shown yet, and what users do with notifications', async () => {
  const heard: unknown[] = []
  push.onBackgroundMessage((message) => heard.push(message))
  notifications.onBackgroundEvent((id) => heard.push(id))

  // Data alone: `message` becomes `body`, and `formId` is dropped.
  await mockTask({ data: { notification: null, data: { title: 'Training', message: 'At six', formId: 4 } } })
  // Adds nothing to the list, as the system has shown it already.
  await mockTask({ data: { notification: { title: 'Shown by the system' }, data: {} } })
  await mockTask({ data: { actionIdentifier: 'default', notification: { request: { identifier: 'n1' } } } })
  // The same kind of payload does reach the handler on Android.
  const system = jest.replaceProperty(Platform, 'OS', 'android')
  await mockTask({ data: { notification: { title: 'Left to the app' }, data: {} } })
  system.restore()
  mockState = 'active'
  await mockTask({ data: { notification: null, data: { title: 'Heard by the listeners' } } })

  expect(heard).toEqual([{ title: 'Training', body: 'At six' }, 'n1', { title: 'Left to the app' }])
})
