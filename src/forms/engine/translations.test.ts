/*
 * Runs the fetching of translations against a faked server, whose replies each test sets before it
 * calls. A failure is swallowed for the site's texts but passed on for those of a single form.
 */
import { kelvoraAPI } from '@/api'
import { i18n } from '@/i18n'
import { answerRequests, sentRequests } from '@/platform/http/double'

import { fetchFormSummaryTranslations, getTranslationsForCurrentForm } from './translations'

beforeEach(() => {
  kelvoraAPI.setServer('example.org')
  kelvoraAPI.setSite('site')
  kelvoraAPI.setAppId('app')
  // The list is shared by the tests, and the last one relies on its length and first element.
  sentRequests.length = 0
})

test("the site's texts join those of the user's language", async () => {
  answerRequests(() => ({ body: { map: { 'form.wellness': 'Wohlbefinden', '': 'nothing' } } }))
  await fetchFormSummaryTranslations('German')
  // The texts were added under "de" only, so the key exists in that language and is gone after the
  // switch back.
  i18n.changeLanguage('de')
  expect(i18n.exists('form.wellness')).toBe(true)
  i18n.changeLanguage('en')
  expect(i18n.exists('form.wellness')).toBe(false)
})

test('signing in goes on without translations', async () => {
  answerRequests(() => ({ status: 500 }))
  await expect(fetchFormSummaryTranslations('German')).resolves.toBeUndefined()
})

test("a form's translations need a user, whose language they are in", async () => {
  await expect(getTranslationsForCurrentForm('event', 12, null)).rejects.toThrow('No current user')
  // The user is checked before anything is sent.
  expect(sentRequests).toHaveLength(0)

  const user = { id: 7, username: 'kim', language: 'Spanish' }
  const translations = { map: { 'form.wellness': 'Bienestar' } }
  answerRequests(() => ({ body: translations }))
  await expect(getTranslationsForCurrentForm('profile', 12, user)).resolves.toEqual({
    uid: 7,
    locale: 'es',
    translations,
  })
  // The kind of form is part of the path: "profile" gives the 1 before the form's id 12.
  expect(sentRequests[0]).toMatchObject({ method: 'GET', path: '/site/api/v2/translation/form/1/12' })

  answerRequests(() => ({ status: 500 }))
  await expect(getTranslationsForCurrentForm('event', 12, user)).rejects.toMatchObject({ status: 500 })
})
