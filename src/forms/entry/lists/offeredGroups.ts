import type { FormCategoryGroup } from '@/forms/engine'
import { matcherOf } from '@/i18n'

interface Offer {
  search: string
  /** Forms that cannot be entered for several athletes at once are left out. */
  isGroupEntry: boolean
  /** On a device that a team shares, only the forms chosen for it. */
  kioskFormIds: readonly string[] | null
}

/** The forms that a user can choose from now, in the groups that still have any. */
export function offeredGroups(groups: readonly FormCategoryGroup[], { search, isGroupEntry, kioskFormIds }: Offer) {
  const matches = matcherOf(search)
  return groups
    .map(({ name, forms }) => ({
      name,
      forms: forms.filter(
        (form) =>
          !(isGroupEntry && form.groupEntryEnabled === false) &&
          (kioskFormIds === null || kioskFormIds.includes(String(form.id))) &&
          matches(form.name, form.displayName, name),
      ),
    }))
    .filter(({ forms }) => forms.length > 0)
}
