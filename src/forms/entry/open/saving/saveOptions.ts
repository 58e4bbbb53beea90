import type { IconName } from '@/components'
import {
  convertFormToSaveOptionKey,
  createTranslatorFunction,
  entryHasRestrictedPolicy,
  escapedName,
  type Form,
  type FormValues,
  type FormViewModel,
  isList,
  matchesCriteria,
} from '@/forms/engine'
import type { Translate } from '@/i18n'
import type { FormViewParams } from '@/navigation'

/** In the order of the digits under which a form keeps their criteria. */
const CHOICES = [
  { key: 'saveAndClose', icon: 'import', label: 'components.save-options.save-and-close' },
  { key: 'saveAndContinue', icon: 'subdirectory-arrow-right', label: 'components.save-options.save-and-continue' },
  { key: 'saveAndEnterAnother', icon: 'content-save', label: 'components.save-options.save-and-enter-another' },
  { key: 'saveAndLock', icon: 'lock', label: 'components.save-options.save-and-lock' },
  { key: 'saveAndRedirect', icon: 'compare-horizontal', label: 'components.save-options.save-and-redirect' },
] as const

/** The last one is that of a form which was opened from another screen. */
export type SaveOptionKey = (typeof CHOICES)[number]['key'] | 'saveAndGoBackTo'

export interface SaveOption {
  key: SaveOptionKey
  title: string
  subtitle?: string | undefined
  icon: IconName
  disabled: boolean
}

type Criteria = Form['settings']['clickableCriteria'][string]

interface SaveSituation {
  viewModel: Pick<FormViewModel, 'selectedForm' | 'isNewEvent' | 'params' | 'restrictionPolicyIds' | 'i18n'>
  values: FormValues
  isOfflineMode: boolean
  clickedThroughFrom?: FormViewParams['clickedThroughFrom'] | undefined
}

/** What the user can do with the entry. There is always one option, and an option may be offered and not enabled. */
export function saveOptionsFor(situation: SaveSituation): SaveOption[] {
  const { viewModel, values, isOfflineMode, clickedThroughFrom } = situation
  const { selectedForm, isNewEvent, params, restrictionPolicyIds, i18n } = viewModel
  const athleteCount = params.isGroupEntry ? params.userIds?.length : 1
  const { settings } = selectedForm
  const { t } = i18n
  const submitText = t(isNewEvent ? 'components.save-options.save' : 'components.save-options.update')
  if (clickedThroughFrom) return [{ key: 'saveAndGoBackTo', title: submitText, icon: 'import', disabled: false }]

  const translate = createTranslatorFunction(i18n)
  const options = CHOICES.flatMap(({ key, icon, label }, digit): SaveOption[] => {
    const policy = settings[`${key}RestrictionPolicies`]
    if (!settings[key] || entryHasRestrictedPolicy(policy, undefined, restrictionPolicyIds)) return []
    const ownText = settings[`${key}Text`]
    const leadsNowhere = key === 'saveAndRedirect' && isOfflineMode && settings.saveAndRedirectLocation !== 'Home'
    return [
      {
        key,
        icon,
        title: ownText
          ? translate({ key: convertFormToSaveOptionKey(selectedForm.name, key), default: ownText })
          : t(label, { submitText }),
        subtitle:
          (key === 'saveAndLock' && saveAndLockDelayTooltip(settings, isNewEvent, t)) ||
          settings[`${key}Tooltip`] ||
          undefined,
        disabled:
          leadsNowhere || !hasSatisfiedLockingCriteria(settings.clickableCriteria[`"${digit}"`], values, athleteCount),
      },
    ]
  })
  if (options.length > 0) return options
  const title = t(isNewEvent ? 'components.save-options.submit' : 'components.save-options.update')
  return [{ key: 'saveAndClose', title, icon: 'import', disabled: false }]
}

/** Tells how long a locked entry can still be changed, where the form doesn't lock by the clock. */
function saveAndLockDelayTooltip(settings: Form['settings'], isNewEvent: boolean, t: Translate) {
  const { lockDelay, saveAndLockDay, saveAndLockTime } = settings
  if (!lockDelay || saveAndLockDay || saveAndLockTime) return undefined
  return t(
    isNewEvent ? 'components.save-options.delay-modal-body' : 'components.save-options.delay-existing-modal-body',
    {
      delay: lockDelay.toLowerCase(),
    },
  )
}

/** Of a table, the first row counts; of a group, each athlete. */
export function hasSatisfiedLockingCriteria(
  criteria: Criteria | undefined,
  values: Readonly<Partial<FormValues>>,
  athleteCount = 1,
) {
  if (!criteria?.filters?.length) return true
  const { filters, matchAll } = criteria
  const heldOf = ({ fieldName }: (typeof filters)[number]) => values[escapedName(fieldName ?? '')]
  if (filters.some((filter) => heldOf(filter) === undefined)) return false
  const isMetFor = (athlete: number) => {
    const holds = (filter: (typeof filters)[number]) => {
      const held = heldOf(filter)
      const own = isList(held) ? held[athlete] : held
      return matchesCriteria(isList(own) ? own[0] : own, filter.value, filter.operator ?? '')
    }
    return matchAll ? filters.every(holds) : filters.some(holds)
  }
  return Array.from({ length: athleteCount }, (_, athlete) => athlete).every(isMetFor)
}

/** The dashboard that a saved entry leads to. Coaches go where athletes go, unless the form has one for them. */
export function redirectDashboardOf({ settings }: Pick<Form, 'settings'>, isCoach: boolean) {
  const { saveAndRedirectType: type } = settings
  const isForEach = type === 'Different for Coach and Athlete'
  if (isCoach && (type === 'Coach Only' || isForEach)) return settings.saveAndRedirectDashboardCoach
  if (type === 'Athlete Only' || isForEach) return settings.saveAndRedirectDashboardAthlete
  return settings.saveAndRedirectDashboard
}
