/*
 * Checks how a form definition from the server comes out in its reduced shape: the settings of the
 * form, the fields that stay, the limits for validation, and what becomes of values with an
 * unexpected shape. Small helpers wrap either form settings or field items in a minimal definition
 * and run the conversion, so a case names just what matters to it. Many expectations are partial
 * matches, which leave other keys of the result unchecked.
 */
import { klFormToSimpleJSON } from './klFormToSimpleJSON'

const withProperties = (properties: Record<string, string | null>) =>
  klFormToSimpleJSON({ id: 1, name: 'Form', properties })

/**
 * Sections are read from the children of the form's first child, so that child is a mere holder
 * here, and the items sit one level below their section.
 */
const withItems = (...items: object[]) =>
  klFormToSimpleJSON({
    id: 1,
    name: 'Form',
    children: [{ children: [{ name: 'Section', properties: { 'Restriction.Policies': '9' }, children: items }] }],
  })

// Saving and closing is the one option that is on without being set. Missing children read as an
// empty list, so sections and validation are empty lists and not undefined.
test('a form without settings offers to save and close, and nothing else', () => {
  const form = klFormToSimpleJSON({ id: 1, name: 'Form' })
  expect(form).toMatchObject({
    mobile: false,
    hideSaveButton: false,
    saveAndClose: true,
    saveAndCloseText: null,
    saveAndCloseTooltip: '',
    saveAndLock: false,
    saveAndContinue: false,
    saveAndEnterAnother: false,
    saveAndRedirect: false,
    saveAndRedirectType: 'All Users',
    lockEntryDateTime: false,
    lockDelay: null,
    linkedEntryOnly: false,
    sections: [],
    validationData: [],
  })
})

// The spelling counts, and differs by setting: 'True' turns on mobile but not hide_save_button,
// which needs 'TRUE', and 'save-and-lock' needs 'Yes'. Of two names for one setting, the one
// without hyphens goes first, but an empty text there falls back to the other. An explicit null
// stays null and doesn't become the default.
test.each([
  [
    { mobile: 'true', hide_save_button: 'True', 'save-and-lock': 'yes' },
    { mobile: false, hideSaveButton: false, saveAndLock: false },
  ],
  [
    { mobile: 'True', hide_save_button: 'TRUE', 'save-and-lock': 'Yes' },
    { mobile: true, hideSaveButton: true, saveAndLock: true },
  ],
  [{ saveandclose: 'No', 'save-and-close': 'Yes' }, { saveAndClose: false }],
  [{ saveandclose: 'no', 'save-and-close': 'no' }, { saveAndClose: true }],
  [{ saveandclosetext: '', 'save-and-close-text': 'Done' }, { saveAndCloseText: 'Done' }],
  [{ saveandclosetext: 'Send', 'save-and-close-text': 'Done' }, { saveAndCloseText: 'Send' }],
  [
    { 'save-and-redirect-type': null, 'save-and-lock-tooltip': null },
    { saveAndRedirectType: null, saveAndLockTooltip: null },
  ],
  [{ lock_entry_datetime: 'TRUE' }, { lockEntryDateTime: true }],
])('the settings %j give %j', (properties, flags) => {
  expect(withProperties(properties)).toMatchObject(flags)
})

// "Injuries" stays in spite of its matrix setting, because embedded kinds are recognised before
// that setting is looked at; "Grid" goes because of it. A table column needs the boolean true, so
// the text 'true' gives a plain field.
test('only fields that the app can show stay, with every embedded one', () => {
  const { sections } = withItems(
    { value: { name: 'Sleep', formItemType: 'Number' } },
    { value: { name: 'Secret', formItemType: 'Password' } },
    { value: { name: 'Grid', formItemType: 'Number', properties: { matrix: 'true' } } },
    { value: { name: 'Injuries', type: { type: 'FormRelatedEvent' }, formId: 3, properties: { matrix: 'true' } } },
    { value: { name: 'Load', formItemType: 'Number', multipleRecords: true } },
    { value: { name: 'Text flag', formItemType: 'Number', multipleRecords: 'true' } },
    {},
  )
  expect(sections[0]?.fields).toEqual([
    expect.objectContaining({ name: 'Sleep', isTable: false }),
    expect.objectContaining({ name: 'Injuries', isEmbeddedEvent: true, formId: 3 }),
    expect.objectContaining({ name: 'Load', isTable: true }),
    expect.objectContaining({ name: 'Text flag', isTable: false }),
  ])
})

// A missing setting gives NaN, which toEqual treats as equal to NaN. An empty text gives null for
// a value limit but 0 for the number of files, as Number('') is 0. A written '0' areas counts, and
// isn't replaced by the default of 1.
test.each([
  ['Number', {}, { maxValue: NaN, minValue: NaN, maxItems: NaN, maxFilesCount: NaN }],
  ['Number', { 'maximum-value': '', 'minimum-value': ' 12.5 ' }, { maxValue: null, minValue: 12.5 }],
  ['Number', { 'maximum-value': 'many' }, { maxValue: NaN }],
  ['Body Area', {}, { maxItems: 1 }],
  ['OSICS Injury Diagram', {}, { maxItems: 3 }],
  ['OSICS Injury Diagram', { 'maxiumumn-number-items': '2 areas' }, { maxItems: 2 }],
  ['Body Area', { 'maxiumumn-number-items': '0' }, { maxItems: 0 }],
  ['Documents', { 'max-files-count': '' }, { maxFilesCount: 0 }],
])('a %s field with the settings %j has the limits %j', (formItemType, properties, limits) => {
  const { validationData } = withItems({ value: { name: 'Field', formItemType, properties } })
  expect(validationData).toEqual([expect.objectContaining(limits)])
})

// A number in place of a text is turned into one, as 7 into '7', while objects and lists become
// null. An option of null becomes an empty text, so the options behind it keep their positions. A
// section of null still gives an empty section, but an item without a value gives no field.
test('what a screen could not draw counts as missing, and the rest of the form stays', () => {
  const odd = { name: { de: 'Schlaf' }, instructions: ['Read this'], applicableWhen: 'always', properties: 'none' }
  const item = { ...odd, name: 7, formItemType: 'Date', options: [1, null, 'x'], properties: { 'date-format': 5 } }
  const { sections } = klFormToSimpleJSON({
    id: 1,
    name: 'Form',
    children: [{ children: [null, { ...odd, children: [null, { value: null }, { value: item }] }] }],
  })
  const nothing = { instructions: null, applicableWhen: null }
  expect(sections).toMatchObject([
    { name: null, fields: [] },
    {
      ...nothing,
      name: null,
      fields: [{ ...nothing, name: '7', options: ['1', '', 'x'], properties: { 'date-format': '5' } }],
    },
  ])
})
