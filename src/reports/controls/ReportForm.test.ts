/*
 * Checks that `ReportForm` waits for the lists of forms before it decides which type to ask for.
 * Decided too early, form 201 would count as an event form, as one does that no list has.
 */
import { observable, observe, runInAction } from 'mobx'

import { FormType } from '@/api'

import { ReportForm, type ReportFormParts } from './ReportForm'

test('the form of a profile report is asked for as one, while its sheets are on the screen', async () => {
  const summary = { name: 'Profile', displayName: 'Profile', favoriteName: 'Profile', translatedCategory: '' }
  const getFormById = jest.fn(async () => ({ id: 201, name: 'Profile' }))
  const forms = observable<ReportFormParts['forms']>(
    { allEventForms: [], allProfileForms: [], eventForms: [], profileForms: null, getFormById },
    {},
    { deep: false },
  )
  const form = new ReportForm({ forms, offline: { whileOnline: (answer) => answer } })
  // Watches `isEventForm` as a mounted sheet would, so that a stale answer would show up.
  const stop = observe(form, 'isEventForm', () => {})
  const loaded = form.load(201)
  // The two lists come on their own, this one perhaps last.
  await new Promise(setImmediate)
  // One action for both lists: the wait in `load` ends only after it, when form 201 is already
  // among the profile forms.
  runInAction(() => Object.assign(forms, { allProfileForms: [{ ...summary, id: 201 }], profileForms: [] }))
  await loaded
  stop()
  expect(getFormById).toHaveBeenCalledWith(FormType.PROFILE, 201)
  expect(form.isEventForm).toBe(false)
})
