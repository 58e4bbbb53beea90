/*
 * Turns the server's schema of a form into one flat object with a fixed set of keys. Named parts
 * of the schema are read one by one, while the free-form settings in its `properties` go through a
 * shared reader that looks them up by name. Most settings thus become a text with a fallback or a
 * yes-or-no value. The criteria for save options are rebuilt separately, filter by filter.
 */
import { type FormSchema, readList, readRecord, readText } from '@/api'

import type { ClickableCriterion } from './FormDefinition'
import { readSettings, settingsReader } from './settings'

/**
 * Settings that are handed on under their own names in `properties`. The literal types let the
 * compiler know exactly these names. One of the two lock settings is also read below for
 * `lockEntryDateTime`, so the two places must agree on its spelling.
 */
const SETTINGS = new Set([
  'auto-color',
  'form-plural',
  'Restriction.Policies',
  'wexlo-app-lock_entry_datetime',
  'mobile-app-lock_entry_datetime',
] as const)

/**
 * Saving and closing is on unless one of its two spellings says "No", while the other ways to save
 * need an explicit "Yes". The return type is inferred from the object, so renaming a key or
 * changing a fallback from null to undefined changes the type that callers see.
 */
export function getFormProperties(schema: FormSchema) {
  const { text, either, holds } = settingsReader(schema.properties)
  return {
    id: schema.id,
    name: readText(schema.name) ?? '',
    /** May hold HTML. */
    instructions: readText(schema.instructions),
    mainCategory: readText(schema.mainCategory),
    category: readText(schema.category),
    purpose: readText(schema.purpose),
    properties: readSettings(schema.properties, SETTINGS),
    locked: schema.locked === true,
    /** By the position of the save option that depends on it, in double quotes. */
    clickableCriteria: Object.fromEntries(
      Object.entries(readRecord<Record<string, unknown>>(schema.clickableCriteria)).map(([position, criterion]) => [
        position,
        readCriterion(criterion),
      ]),
    ),
    categoryIcon: text('category-icon', undefined),
    mobile: holds('mobile', 'True'),
    /** The date field whose day an entry is saved under. */
    dateOverride: text('date-override', undefined),
    /** "HH:mm" */
    saveAndLockTime: text('save_and_lock_time', null),
    /** A JSON list of weekdays. */
    saveAndLockDay: text('save_and_lock_day', null),
    hideSaveButton: holds('hide_save_button', 'TRUE'),

    saveAndClose: !holds('saveandclose', 'No') && !holds('save-and-close', 'No'),
    saveAndCloseText: either('saveandclosetext', 'save-and-close-text'),
    saveAndCloseTooltip: text('save-and-close-tooltip', ''),
    saveAndCloseRestrictionPolicies: text('save-and-close-restriction-policies', null),

    saveAndLock: holds('save-and-lock', 'Yes'),
    saveAndLockText: either('saveandlocktext', 'save-and-lock-text'),
    saveAndLockTooltip: text('save-and-lock-tooltip', ''),
    saveAndLockRestrictionPolicies: text('save-and-lock-restriction-policies', null),

    saveAndContinue: holds('save-and-continue', 'Yes'),
    saveAndContinueText: text('save-and-continue-text', null),
    saveAndContinueTooltip: text('save-and-continue-tooltip', ''),
    saveAndContinueRestrictionPolicies: text('save-and-continue-restriction-policies', null),

    saveAndEnterAnother: holds('save-and-enter-another', 'Yes'),
    saveAndEnterAnotherText: text('save-and-enter-another-text', null),
    saveAndEnterAnotherTooltip: text('save-and-enter-another-tooltip', ''),
    saveAndEnterAnotherRestrictionPolicies: text('save-and-enter-another-restriction-policies', null),

    saveAndRedirect: holds('save-and-redirect', 'Yes'),
    saveAndRedirectText: text('save-and-redirect-text', null),
    saveAndRedirectTooltip: text('save-and-redirect-tooltip', ''),
    saveAndRedirectRestrictionPolicies: text('save-and-redirect-restriction-policies', null),
    saveAndRedirectLocation: text('save-and-redirect-location', null),
    saveAndRedirectDashboard: text('save-and-redirect-dashboard', null),
    saveAndRedirectDashboardAthlete: text('save-and-redirect-dashboard-athlete', null),
    saveAndRedirectDashboardCoach: text('save-and-redirect-dashboard-coach', null),
    saveAndRedirectType: text('save-and-redirect-type', 'All Users'),

    lockEntryDateTime: holds('wexlo-app-lock_entry_datetime', 'TRUE') || holds('lock_entry_datetime', 'TRUE'),
    /** Its first number counts hours. */
    lockDelay: text('auto-lock-table-row-delay-duration', null),
    linkedEntryOnly: holds('entry-mode', 'Linked Entry Only'),
  }
}

/**
 * The criterion comes in as unknown, and the type argument only names the fields to expect. So
 * each part is read again: `matchAll` counts only when it is the boolean true, not the text
 * "true", and every filter in the list gives one filter in the result, in the same order.
 */
function readCriterion(criterion: unknown) {
  const { matchAll, filters } = readRecord<ClickableCriterion>(criterion)
  return {
    matchAll: matchAll === true,
    filters: readList(filters).map((filter) => {
      // This type argument checks nothing either, which is why all three parts pass through
      // `readText`.
      const { fieldName, operator, value } = readRecord<ClickableCriterion['filters'][number]>(filter)
      return { fieldName: readText(fieldName), operator: readText(operator), value: readText(value) }
    }),
  }
}
