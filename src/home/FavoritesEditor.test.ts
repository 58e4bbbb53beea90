/*
 * Checks how FavoritesEditor combines the saved ids with changes made here. Each case supplies its
 * own read and send, and so decides what is saved and when the answer comes.
 */
import { FavoritesEditor } from './FavoritesEditor'

const FORMS = [1, 2, 3, 4].map((id) => ({ id }))
const ids = (items: readonly { id: number }[]) => items.map(({ id }) => id)

test('favourites that are hidden or gone keep their places and are saved again', async () => {
  // A form that the server no longer offers, and one that a search hides.
  let saved: readonly number[] = [9, 1, 2, 3]
  // Keeps what was sent, so that read returns it after the save.
  const send = jest.fn(async (sent: readonly number[]) => {
    saved = sent
    return true
  })
  const editor = new FavoritesEditor({ read: () => saved, send })
  const { favorites } = editor.split(FORMS.filter(({ id }) => id !== 2))
  expect(ids(favorites)).toEqual([1, 3])
  // Moves 1 behind 3, which turns [9, 1, 2, 3] into [9, 2, 3, 1]. Then 4 joins at the end.
  editor.drop({ data: favorites.toReversed(), from: 0, to: 1 })
  editor.add(4)
  await editor.save()
  expect(send).toHaveBeenLastCalledWith([9, 2, 3, 1, 4], [9, 1, 2, 3])
  expect(ids(editor.split(FORMS).others)).toEqual([])
})

test('what is changed while it is being saved still has to be saved, and so does all of it after a failure', async () => {
  // Leaves the first save unanswered, so that 2 can be added during it. Once 1 is saved, removing
  // 2 leaves nothing to save.
  const answer = Promise.withResolvers<boolean>()
  const send = jest.fn(async () => true).mockReturnValueOnce(answer.promise)
  const editor = new FavoritesEditor({ read: () => undefined, send })
  editor.add(1)
  const saving = editor.save()
  expect(editor.isSaving).toBe(true)
  editor.add(2)
  answer.resolve(true)
  expect(await saving).toBe(true)
  expect(editor).toMatchObject({ isChanged: true, isSaving: false })
  editor.remove(2)
  expect(editor.isChanged).toBe(false)

  editor.remove(1)
  send.mockResolvedValueOnce(false)
  expect(await editor.save()).toBe(false)
  expect(editor).toMatchObject({ isChanged: true, isSaving: false })
})

test('what another device has added meanwhile shows once it is saved, beside what was changed here since', async () => {
  let saved = [1, 2]
  // Runs during the save: 4 is added here while the saved ids become [1, 3]. Afterwards 4 follows
  // them and is still unsaved.
  const send = async () => {
    editor.add(4)
    saved = [1, 3]
    return true
  }
  const editor = new FavoritesEditor({ read: () => saved, send })
  editor.remove(2)
  await editor.save()
  expect(ids(editor.split(FORMS).favorites)).toEqual([1, 3, 4])
  expect(editor.isChanged).toBe(true)
})
