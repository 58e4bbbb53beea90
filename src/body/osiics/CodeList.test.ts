import { observable, runInAction, when } from 'mobx'

import { kelvoraAPI } from '@/api'
import { answerRequests } from '@/platform/http/double'

import { CodeList } from './CodeList'

test('a form that opens without a connection has its codes as soon as there is one', async () => {
  kelvoraAPI.setServer('example.org')
  kelvoraAPI.setSite('site')
  kelvoraAPI.setAppId('app')
  const sprain = { code: 'AJSX', bodyPart: 'Ankle', diagnosis: 'Ankle syndesmosis sprain' }
  answerRequests(() => ({ body: { 0: sprain } }))
  const offline = observable({ isOfflineMode: true, whileOnline: <Answer>(answer: Promise<Answer>) => answer })
  const setOSIICSDatabase = jest.fn()
  const list = new CodeList(offline, { osiicsDatabase: [], setOSIICSDatabase })
  const stop = list.open()
  // Nothing is kept on the device and no request can be made, which counts as failed.
  expect(list).toMatchObject({ codes: [], hasFailed: true })
  // The change sets off the reaction that `open` started, which loads the codes.
  runInAction(() => (offline.isOfflineMode = false))
  await when(() => list.codes.length > 0)
  expect(list).toMatchObject({ codes: [sprain], hasFailed: false })
  // The fetched codes are also handed over to be kept.
  expect(setOSIICSDatabase).toHaveBeenCalledWith([sprain])
  stop()
})
