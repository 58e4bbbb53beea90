import type { FormDefinition, SchemaProperties } from './FormDefinition'

export function getFormProperties(schema: FormDefinition) {
  const { text, either, holds } = propertyReader(schema.properties)
  return {
    id: schema.id,
    name: schema.name,
    instructions: schema.instructions,
    mainCategory: schema.mainCategory,
    category: schema.category,
    purpose: schema.purpose,
    properties: schema.properties,
    locked: schema.locked,
    clickableCriteria: schema.clickableCriteria,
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

/** Reads settings. A default stands in for a missing key only: a null that the server sent stays null. */
export function propertyReader(properties: SchemaProperties | null | undefined) {
  const text = <Default>(key: string, missing: Default) => {
    const value = properties?.[key]
    return value === undefined ? missing : value
  }
  return {
    text,
    either: (key: string, otherKey: string) => text(key, null) || text(otherKey, null),
    holds: (key: string, value: string) => properties?.[key] === value,
  }
}
