/*
 * Runs `calculatedText` over a table of rows, each with a field type, the parts of the field that
 * matter and the text expected. Rows of the same type differ in one setting or value, so that they
 * show which setting wins and what is left as it was.
 */
import { calculatedText } from './calculatedText'

/**
 * Months count from 0, so this is 5 March. Day and month differ, so a swapped order shows in the
 * text.
 */
const noon = String(new Date(2024, 2, 5, 12).getTime())
const birthday = { 'personal-details-field': 'Date of Birth' }
const options = [{ value: 'Low', label: 'Niedrig' }]

// 3725000 milliseconds are 3600 + 120 + 5 seconds, hence 01:02:05; without a format, 125000 shows
// as 125 seconds.
test.each<[string, Partial<Parameters<typeof calculatedText>[0]>, string]>([
  ['Date Calculation', { value: '0' }, ''],
  ['Linked Date', { value: noon }, '03/05/2024'],
  ['Linked Date', { value: noon, dateFormat: 'DD-MM-YYYY' }, '05-03-2024'],
  ['Entered On', { value: noon, properties: { 'date-format': 'dd/mm/yyyy' }, dateFormat: 'MM-DD-YYYY' }, '05/03/2024'],
  ['Linked Date', { value: 'next week' }, 'next week'],
  ['Personal Details', { value: '05-03-1990', properties: birthday }, '05/03/1990'],
  ['Personal Details', { value: '05-03-1990', properties: birthday, dateFormat: 'DD/MM/YYYY' }, '05/03/1990'],
  ['Personal Details', { value: '05-03-1990' }, '05-03-1990'],
  ['Duration Calculation', { value: '3725000', properties: { 'duration-format': 'hh:mm:ss' } }, '01:02:05'],
  ['Duration Calculation', { value: '125000' }, '125'],
  ['Time Difference Calculation', { value: '3', properties: { 'time-display-units': 'day' } }, '3 days'],
  ['Time Difference Calculation', { value: '-1', properties: { 'time-display-units': 'day' } }, '-1 day'],
  ['Time Difference Calculation', { value: '3' }, '3'],
  ['Option Calculation', { value: 'Low', translatedOptions: options }, 'Niedrig'],
  ['Option Calculation', { value: 'High', translatedOptions: options }, 'High'],
  ['Text Calculation', { value: String.raw`Rest<BR />today\nand tomorrow` }, 'Rest\ntoday\nand tomorrow'],
  ['Sum', { value: 0 }, '0'],
  ['Sum', { value: null }, ''],
])('%s of %p shows as %p', (formItemType, field, text) => {
  // The row is spread last, so it replaces the empty value and properties.
  expect(calculatedText({ value: '', properties: {}, formItemType, ...field })).toBe(text)
})
