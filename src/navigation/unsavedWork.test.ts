/*
 * Checks that ending the last hold drops the step kept by `onDiscard`, and that `takeNext` hands
 * over later ones.
 */
import { unsavedWork } from './unsavedWork'

const step = () => {}

test('what waits for an answer about some work is forgotten with that work', () => {
  const finish = unsavedWork.hold('form')
  unsavedWork.onDiscard(step)
  finish()
  expect(unsavedWork.takeNext()).toBeNull()
  unsavedWork.onDiscard(step)
  expect(unsavedWork.takeNext()).toBe(step)
})
