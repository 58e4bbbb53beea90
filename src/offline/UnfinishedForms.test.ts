/*
 * Checks how forms that were left unfinished are offered and opened again. `leave` stores such a
 * form, and `linkFrom` ties it to the one that is to link it. The tests then look at the route
 * that `openingOf` gives, or answer the dialogs of `ask`.
 */
import { FormType } from '@/api'
import { openDialogs, pressDialogButton } from '@/platform/dialogs/double'
import { accountStorage, CurrentStorage, type UnfinishedForm, type UnfinishedKey } from '@/storage'

import { UnfinishedForms } from './UnfinishedForms'

const storage = accountStorage(1)
const unfinished = new UnfinishedForms(new CurrentStorage(storage))

const leave = (key: UnfinishedKey, formName: string, others: object = {}): UnfinishedForm => {
  const params = { formId: 12, formName, formType: FormType.EVENT, userId: 3, isOfflineEntry: false }
  // `Object` returns `any`, so a partial form passes the type check. `others` comes last and can
  // replace `params` as a whole.
  const form: UnfinishedForm = Object({ before: {}, held: {}, params, ...others })
  storage.set(key, form)
  return form
}

const linkFrom = (unfinishedKey: UnfinishedKey, { params }: UnfinishedForm) => ({
  linkedBy: { fieldName: `In ${params.formName}`, form: params, unfinishedKey },
})

beforeEach(() => {
  // The storage is shared by all tests, and a form left by one would be asked about in the next.
  storage.removeAll()
  openDialogs.length = 0
})

test("somebody else's profile never opens as the user's own", () => {
  const profile = { formId: 12, formName: 'Contacts', formType: FormType.PROFILE, userId: 3, isOfflineEntry: false }
  const form = leave('unfinished/1', '', { params: profile })
  // The profile belongs to user 3: for them it opens as `ProfileScreen`, for user 4 as an ordinary
  // `FormView`.
  const opened = [3, 4].map((userId) => unfinished.openingOf(form, 'unfinished/1', userId).payload.name)
  expect(opened).toEqual(['ProfileScreen', 'FormView'])
})

test('a record opens from all the forms above it that are to link each other', () => {
  const note = leave('unfinished/1', 'Note')
  const treatment = leave('unfinished/2', 'Treatment', linkFrom('unfinished/1', note))
  const check = leave('unfinished/3', 'Check', linkFrom('unfinished/2', treatment))
  // Asked for the innermost form, it opens the outermost: Note holds Treatment as its `record`,
  // and Treatment holds Check.
  expect(unfinished.openingOf(check, 'unfinished/3', 3).payload.params).toMatchObject({
    formName: 'Note',
    navigateToField: {
      fieldName: 'In Note',
      record: {
        formName: 'Treatment',
        navigateToField: { fieldName: 'In Treatment', record: { formName: 'Check', unfinishedKey: 'unfinished/3' } },
      },
    },
  })
})

test('the form that is to link two records opens once: each of two could be saved', () => {
  const injury = leave('unfinished/1', 'Injury')
  // Both treatments name the same Injury form as the one to link them, so one answer has to settle
  // the round.
  for (const key of ['unfinished/2', 'unfinished/3'] as const) leave(key, 'Treatment', linkFrom('unfinished/1', injury))
  const goOn = jest.fn()
  unfinished.ask({ goOn })
  pressDialogButton('Go on')
  expect(openDialogs).toEqual([])
  expect(goOn).toHaveBeenCalledTimes(1)
  // The other one is asked about the next time.
  expect(storage.keys()).toHaveLength(3)
})

test('an open form takes up one of those that were begun, and a sign-in asks about each', () => {
  for (const key of ['unfinished/1', 'unfinished/2'] as const) leave(key, key)
  const goOn = jest.fn()
  unfinished.ask({ isMeant: () => true, goOn })
  pressDialogButton('Go on')
  expect(openDialogs).toEqual([])
  expect(goOn).toHaveBeenCalledTimes(1)

  // The first round removed nothing, so both forms are still there. Without `isMeant` a second
  // question follows the first answer.
  unfinished.ask({ goOn })
  pressDialogButton('Go on')
  pressDialogButton('Not now')
  expect(openDialogs).toEqual([])
  expect(storage.keys()).toHaveLength(2)
})
