/*
 * Checks how texts follow the language, how a form's instance stays apart from the app's, and how
 * spans, counts and unusable server values are treated. The app's `i18n` is shared by these tests:
 * its language is put back after each one, but texts added to it stay.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { format } from 'date-fns'
import { Text } from 'react-native'

import { countedText, createI18n, i18n, Trans, TranslationProvider, useTranslation } from '.'

// Needs `act`, since a new `t` redraws whatever is still mounted.
afterEach(() => act(() => i18n.changeLanguage('en')))

const Reports = () => <Text>{useTranslation().t('navigation.tab.reports')}</Text>

test('a change of the language draws texts again and writes dates in it', async () => {
  i18n.addResources('de', { 'navigation.tab.reports': 'Berichte' })
  await render(<Reports />)
  expect(screen.getByText('Reports')).toBeTruthy()
  const newYearsEve = new Date(2026, 11, 31)
  expect(format(newYearsEve, 'P')).toBe('31/12/2026')

  // The change also sets the locale for dates, so the same `format` call, which names no locale,
  // now answers in the German style.
  await act(() => i18n.changeLanguage('de'))
  expect(screen.getByText('Berichte')).toBeTruthy()
  expect(format(newYearsEve, 'P')).toBe('31.12.2026')
})

test('an open form has its own language and texts, over those that the app holds by then', async () => {
  i18n.addResources('fr', { 'navigation.tab.reports': 'Rapports' })
  // The form starts from the app's texts, so it knows 'Rapports'. Its own `addResources` builds a
  // new object, which is why 'form.wellness' doesn't reach `i18n`.
  const form = createI18n('fr', i18n.texts)
  form.addResources('fr', { 'form.wellness': 'Bien-être' })
  await render(
    <TranslationProvider instance={form}>
      <Reports />
    </TranslationProvider>,
  )
  expect(screen.getByText('Rapports')).toBeTruthy()
  expect([form.exists('form.wellness'), i18n.exists('form.wellness')]).toEqual([true, false])
})

test('a tagged span is drawn by the element of its name', async () => {
  const openTerms = jest.fn()
  await render(
    <Text>
      <Trans i18nKey="screens.login.terms-consent" components={{ linkText: <Text onPress={openTerms} /> }} />
    </Text>,
  )
  expect(screen.getByText('I agree and consent to the Terms & Conditions.')).toBeTruthy()
  await fireEvent.press(screen.getByText('Terms & Conditions'))
  expect(openTerms).toHaveBeenCalledTimes(1)
})

// Zero has a wording of its own here, not '0 Filters'.
test.each([
  [0, 'Add Filters'],
  [1, '1 Filter'],
  [2, '2 Filters'],
])('%i filters read "%s"', (count, text) => {
  expect(countedText(i18n.t, 'components.embedded-event.linking-modal.view-filters', count)).toBe(text)
})

test('what a server sends as a text, and is none, leaves the text that was there', () => {
  const texts = createI18n('en')
  // The value is an object, so `addResources` skips it and the catalogue's text stays.
  texts.addResources('en', { 'navigation.tab.reports': { text: 'Reports' } })
  expect(texts.t('navigation.tab.reports')).toBe('Reports')
})
