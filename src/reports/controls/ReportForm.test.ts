import { observe } from 'mobx'

import { FormType } from '@/api'

import { ReportForm } from './ReportForm'

test('the form of a profile report is asked for as one, while its sheets are on the screen', async () => {
  const summary = { name: 'Profile', displayName: 'Profile', favoriteName: 'Profile', translatedCategory: '' }
  const getFormById = jest.fn(async () => ({ id: 201, name: 'Profile' }))
  const form = new ReportForm({
    forms: { allEventForms: [], allProfileForms: [{ ...summary, id: 201 }], eventForms: [], getFormById },
    offline: { whileOnline: (answer) => answer },
  })
  const stop = observe(form, 'isEventForm', () => {})
  await form.load(201)
  stop()
  expect(getFormById).toHaveBeenCalledWith(FormType.PROFILE, 201)
  expect(form.isEventForm).toBe(false)
})
