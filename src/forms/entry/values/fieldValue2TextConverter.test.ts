/*
 * Runs stored values of many field types through the converter and compares the text that comes
 * out. Each row gives the field type, the stored value, the field's properties and the expected
 * text, so a new case needs just one more row.
 */
import { fieldValue2TextConverter } from './fieldValue2TextConverter'

/**
 * Made from local date parts, with month 2 for March. A fixed count of milliseconds would be
 * another hour, or even another day, in another time zone.
 */
const NOON_ON_5_MARCH = String(new Date(2026, 2, 5, 12).getTime())

// Without a format a duration is in seconds alone, so 125000 ms shows as 125. 1050 ms leaves 50 ms
// after the second, which is 050 in three digits and 05 in two. Where one file of two still waits,
// the text counts that one.
test.each([
  ['Duration', '3725000', { 'duration-format': 'hh:mm:ss' }, '01:02:05'],
  ['Duration', '3725000', { 'duration-format': 'mm:ss' }, '62:05'],
  ['Duration', '125000', {}, '125'],
  ['Duration', '1050', { 'duration-format': 'ss.SSS' }, '01.050'],
  ['Duration Calculation', '1050', { 'duration-format': 'ss.SS' }, '01.05'],
  ['Duration Calculation', '-65000', { 'duration-format': 'mm:ss' }, '-01:05'],
  ['Duration', '', {}, ''],
  ['Database', '12|Back squat|', {}, 'Back squat'],
  ['Database', 12, {}, ''],
  [
    'OSICS Injury Diagram',
    '#!MULTI_ROW!#Left Anterior Ankle|AJSX|Sprain~~Medical Illness|MVHX|Heat Illness',
    {},
    'Left Anterior Ankle, AJSX, Sprain; Medical Illness, MVHX, Heat Illness',
  ],
  ['OSIICS version 13 Diagram', '#!MULTI_ROW!#Ankle|AJS|Sprain', {}, 'Ankle - AJS - Sprain'],
  ['Body Area', '#!MULTI_ROW!#Left Ankle~~Head Neck', {}, 'Left Ankle, Head / Neck'],
  ['Simple Body Area', '#!MULTI_ROW!#', {}, ''],
  ['Date', NOON_ON_5_MARCH, {}, '05-03-2026'],
  ['Linked Date', NOON_ON_5_MARCH, { 'date-format': 'dd mmm yyyy' }, '05 Mar 2026'],
  ['Date Calculation', '0', {}, ''],
  ['Date', 'soon', {}, ''],
  ['Time', '2:30 PM', {}, '2:30 PM'],
  ['Time', NOON_ON_5_MARCH, {}, '12:00 PM'],
  ['Multiple Selection', 'Cough|Fever', {}, 'Cough, Fever'],
  ['Document', '7|scan.pdf', {}, '1 file uploaded'],
  ['Documents', '7|scan.pdf', {}, '1 file uploaded'],
  ['Documents', '7|scan.pdf|8|letter.pdf', {}, '2 files uploaded'],
  ['Documents', '7|scan.pdf|upload-1|letter.pdf', {}, '1 file not uploaded yet'],
  ['Documents', '', {}, ''],
  ['Wet Signature', undefined, {}, 'Not Signed'],
  ['Number', '72.456', { 'numeric-format': '0.0' }, '72.5'],
  ['Number', 'heavy', { 'numeric-format': '0.0' }, 'heavy'],
  ['Single Athlete', '4|Anna Berg', {}, 'Anna Berg'],
  ['Multiple Athletes', '4&sep;Anna Berg|5&sep;Ben Ode', {}, 'Anna Berg, Ben Ode'],
  ['Text Calculation', String.raw`Sore< BR />knee\nrest<br>`, {}, 'Sore\nknee\nrest'],
  ['Single Line Text', null, {}, ''],
])('%s %j with %j shows "%s"', (formItemType, value, properties, text) => {
  expect(fieldValue2TextConverter({ formItemType, value, properties })).toBe(text)
})
