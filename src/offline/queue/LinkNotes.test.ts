/*
 * Checks that notes of links survive in an account's storage until the server has taken them.
 * Requests are answered by a double that also records them, and the tests compare those records
 * with the notes left over. A fresh `LinkNotes` on the same storage plays the part of a restarted
 * app.
 */
import { kelvoraAPI } from '@/api'
import { answerRequests, sentRequests } from '@/platform/http/double'
import { accountStorage } from '@/storage'

import { LinkNotes } from './LinkNotes'

const [INJURY, GONE] = [42, 7]
const [hers, his] = [accountStorage(1), accountStorage(2)]
const refusal = { body: { __is_rpc_exception__: true, type: 'NoSuchEventException', value: {} } }

const open = (account = hers) => {
  const links = new LinkNotes({ idThere: (id) => id })
  links.open(account)
  return links
}

const linkedTogether = () =>
  sentRequests.flatMap(({ path, body }) =>
    path.endsWith('addRelationShips') ? [Object(body).consequenceFormDataIds] : [],
  )

beforeEach(() => {
  kelvoraAPI.setServer('example.org')
  kelvoraAPI.setSite('site')
  kelvoraAPI.setAppId('app')
  jest.spyOn(console, 'warn').mockReturnValue()
  // Emptied in place, because the imported array is the one that the double fills.
  sentRequests.length = 0
  hers.removeAll()
  his.removeAll()
})

test('a link outlives the app, and one that is made late waits for its own user', async () => {
  answerRequests(() => ({ status: 503 }))
  const before = open()
  before.note({ holderId: INJURY, linkedIds: [1], isLinked: true })
  await expect(before.tell()).rejects.toMatchObject({ status: 503 })

  answerRequests(() => ({ body: null }))
  const atHisSignIn = open(his)
  // The second argument puts the note with her account, though his is open.
  atHisSignIn.note({ holderId: INJURY, linkedIds: [2], isLinked: true }, hers)
  await atHisSignIn.tell()
  // The one request is her failed attempt: his `tell` had nothing to send.
  expect(linkedTogether()).toEqual([[1]])

  const again = open()
  await again.tell()
  // Link 1 was kept through the 503, so it goes again, in one request with 2.
  expect(linkedTogether()).toEqual([[1], [1, 2]])
  expect(open().notes).toEqual([])
})

test('an entry that has been deleted keeps no other from being linked, and a refusal stays noted', async () => {
  const links = open()
  links.note({ holderId: INJURY, linkedIds: [1, GONE, 3], isLinked: true })
  answerRequests(({ path, body }) => {
    const ids: number[] = Object(body).consequenceFormDataIds ?? []
    // One bad id refuses the whole batch: [1, 7, 3] fails although 1 could be linked.
    if (ids.length > 0) return ids.includes(GONE) || ids.includes(3) ? refusal : { body: null }
    return path.endsWith(`/${GONE}`) ? { status: 404 } : { body: { type: 'event', value: { id: 1, rows: {} } } }
  })
  // 7 answers 404, so its note goes without being reported; 3 still exists, so its refusal is
  // returned and its note stays.
  expect(await links.tell()).toMatchObject([{ note: { linkedId: 3 } }])
  expect(links.notes).toMatchObject([{ linkedId: 3 }])
})
