/*
 * Checks which picture stands for a person while addresses and images arrive, fail or come in the
 * wrong order. Requests are answered by a double, so each test decides what the server says, and
 * the first one also when.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native'

import { kelvoraAPI } from '@/api'
import { answerRequests } from '@/platform/http/double'

import { Avatar } from './Avatar'

const face = () => screen.getByTestId('face').props['source'].uri

test('nobody is shown with the face of somebody else, whatever arrives late', async () => {
  kelvoraAPI.setServer('health.example.com')
  kelvoraAPI.setSite('club')
  kelvoraAPI.setAppId('app')
  const answers: ((url: string) => void)[] = []
  // Each request stays open until the test calls its entry in `answers`, which are in the order of
  // asking.
  answerRequests(() => new Promise((resolve) => void answers.push((url) => resolve({ body: { value: { url } } }))))

  await render(<Avatar avatarId={1} avatarUrl="https://pictures.example/first" size={40} testID="face" />)
  // The first request must be out before the person changes; otherwise it would be dropped unsent.
  await waitFor(() => expect(answers).toHaveLength(1))
  await screen.rerender(<Avatar avatarId={2} avatarUrl="https://pictures.example/second" size={40} testID="face" />)
  await waitFor(() => expect(answers).toHaveLength(2))
  expect(face()).toBe('https://pictures.example/second')

  await act(async () => answers[1]?.('https://health.example.com/club/file?id=2'))
  // The late answer for person 1 is ignored, as the change to person 2 ended the wait for it.
  await act(async () => answers[0]?.('https://health.example.com/club/file?id=1'))
  expect(face()).toBe('https://health.example.com/club/file?id=2')

  // -1 stands for no picture, and without an address no image is drawn.
  await screen.rerender(<Avatar avatarId={-1} size={40} testID="face" />)
  expect(screen.queryByTestId('face')).toBeNull()
})

test('the usual picture stands there until the own one has come', async () => {
  const { root } = await render(<Avatar avatarUrl="https://pictures.example/first" size={40} testID="face" />)
  const count = () => root?.children.length
  // Two children are the usual picture and the image over it; a load takes the usual one away, an
  // error doesn't.
  expect(count()).toBe(2)
  await fireEvent(screen.getByTestId('face'), 'error')
  expect(count()).toBe(2)
  await fireEvent(screen.getByTestId('face'), 'load')
  expect(count()).toBe(1)
})

test('an address that is none leaves the person without a picture', async () => {
  answerRequests(() => ({ body: { value: { url: {} } } }))
  await render(<Avatar avatarId={1} avatarUrl="https://pictures.example/first" size={40} testID="face" />)
  await waitFor(() => expect(screen.queryByTestId('face')).toBeNull())
})
