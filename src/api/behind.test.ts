/*
 * Checks that requests made through `askBehind` wait until fewer than two others are under way.
 * Replies are held back in `answers`, so each test decides when a place gets free. `beforeEach`
 * leaves the count in behind.ts alone, so each test answers all it has asked, or the next one
 * would start with places taken.
 */
import { answerRequests, type HttpReply } from '@/platform/http/double'

import { askBehind } from './behind'
import { kelvoraAPI } from './connection'
import { performKelvoraRequest, setRequestConfig } from './request'

const ask = (path: string) => performKelvoraRequest(null, 'GET', path)
/** As timers of one length end in their order, a busy machine changes nothing. */
const macrotask = async () => {
  // `look` starts one waiting request per timer, so several turns are needed until all that may
  // leave has left.
  for (let turns = 0; turns < 5; turns++) await new Promise((resolve) => void setTimeout(resolve))
}

let asked: string[]
let answers: ((reply: Partial<HttpReply>) => void)[]
const answerNext = async () => {
  answers.shift()?.({ body: {} })
  await macrotask()
}

beforeEach(() => {
  kelvoraAPI.reset()
  kelvoraAPI.setServer('club.example')
  kelvoraAPI.setSite('rowing')
  kelvoraAPI.setAppId('app')
  kelvoraAPI.setOwner('maya')
  asked = []
  answers = []
  answerRequests(({ path }) => {
    asked.push(path.replace('/rowing/', ''))
    return new Promise((resolve) => void answers.push(resolve))
  })
})

test('pictures leave a few at a time, and only when what people wait for has been answered', async () => {
  // The pictures queue first and still leave last: `look` picks in a timer, and by then the two
  // lists hold both places.
  const pictures = ['1', '2', '3'].map((id) => askBehind(() => ask(id)))
  const lists = [ask('forms'), ask('reports')]
  await macrotask()
  expect(asked).toEqual(['forms', 'reports'])
  await answerNext()
  expect(asked.slice(2)).toEqual(['1'])
  await answerNext()
  expect(asked.slice(2)).toEqual(['1', '2'])
  // Answers picture 1, which lets 3 leave, then 2 and 3.
  await answerNext()
  await answerNext()
  await answerNext()
  await expect(Promise.all([...lists, ...pictures])).resolves.toHaveLength(5)
})

test('lists that are never answered hold up no picture', async () => {
  jest.useFakeTimers()
  // Twenty minutes, so that the lists don't time out before their places are given back.
  setRequestConfig({ timeout: 1_200_000 })
  const lists = [ask('forms'), ask('reports')]
  const picture = askBehind(() => ask('her picture'))
  await jest.advanceTimersByTimeAsync(15_100)
  expect(asked).toEqual(['forms', 'reports', 'her picture'])
  jest.useRealTimers()
  for (const answer of answers) answer({ body: {} })
  await Promise.all([...lists, picture])
})

test('whoever leaves has nothing asked in the name of the next person, who waits for nothing of it', async () => {
  const lists = [ask('forms'), ask('reports')].map((answer) => answer.catch(() => {}))
  const hers = askBehind(() => ask('her picture'))
  kelvoraAPI.setOwner('martin')
  await expect(hers).rejects.toMatchObject({ subType: 'WhoAskedHasLeftException' })
  // Her turn still stands before his in the queue. Resolving it asks nothing and takes no place,
  // so `look` goes on to his.
  const his = askBehind(() => ask('his picture'))
  await answerNext()
  await answerNext()
  expect(asked.slice(2)).toEqual(['his picture'])
  await answerNext()
  await Promise.all([...lists, his])
})
