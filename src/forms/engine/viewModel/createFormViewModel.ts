import type { FormSchema, UserRecord } from '@/api'
import { createI18n, i18n } from '@/i18n'

import type { EventRecord } from '../Event'
import type { EventForm } from '../EventForm'
import { getTranslationsForCurrentForm } from '../translations'
import { FormViewModel, type FormViewModelParams } from './FormViewModel'

export interface FormToOpen extends Omit<FormViewModelParams, 'eventId' | 'userIds' | 'isOfflineEntry'> {
  formSchema: FormSchema
  eventFormModel: EventForm
  /** The stored entry, if one is opened. */
  formattedEvent?: EventRecord | null | undefined
  /** Of a stored entry; one that waits in the offline queue goes by its id there. */
  eventId?: number | null | undefined
  userIds?: readonly number[] | null | undefined
  isOfflineEntry?: boolean | undefined
  eventIsAboutUser: UserRecord | null | undefined
  /** The signed-in user. */
  user: UserRecord | null | undefined
  /** Those that the signed-in user has. */
  restrictionPolicies: readonly number[]
  /** Without them the server is asked, unless the entry waits on this device. */
  translations?: FormTranslations | undefined
}

/** Online, it rejects when the form's translations cannot be had. */
export async function createFormViewModel({
  formSchema,
  eventFormModel,
  formattedEvent = null,
  eventIsAboutUser = null,
  user,
  restrictionPolicies,
  eventId = null,
  userIds = null,
  isOfflineEntry = false,
  translations = isOfflineEntry ? {} : undefined,
  ...params
}: FormToOpen) {
  const texts = translations ?? (await getTranslationsForCurrentForm('event', params.formId, user))
  return new FormViewModel(
    {
      params: { ...params, eventId, userIds, isOfflineEntry },
      selectedForm: eventFormModel,
      rawFormOriginalSchema: formSchema,
      userDetails: eventIsAboutUser,
      restrictionPolicyIds: restrictionPolicies,
      i18n: configureTranslations(texts),
    },
    formattedEvent,
  )
}

type FormTranslations = Partial<Awaited<ReturnType<typeof getTranslationsForCurrentForm>>>

/**
 * A form's own texts stay with the form, beside those of the app, and in its language: a copy on the device may have been
 * made before the user chose another one.
 */
function configureTranslations({ locale, translations }: FormTranslations) {
  const formI18n = createI18n(i18n.language, i18n.texts)
  if (locale && translations?.map) formI18n.addResources(locale, translations.map)
  return formI18n
}
