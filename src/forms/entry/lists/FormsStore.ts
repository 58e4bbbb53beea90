import { reaction } from 'mobx'

import { FormType, type FormSchema, IFormService, rest6140, type UserRecord } from '@/api'

import { type FormSummary, whenTranslated } from '@/forms/engine'
import { observeFields } from '@/state'
import type { CurrentStorage } from '@/storage'

import { FormCatalogue } from './FormCatalogue'

interface FormsParts {
  readonly auth: { readonly isAuthed: boolean }
  readonly user: {
    readonly user: Pick<UserRecord, 'favoriteEvents'> | null
    readonly isAdmin: boolean
    readonly isCoach: boolean
    readonly isAthlete: boolean
  }
  readonly storage: Pick<CurrentStorage, 'keep'>
}

/** The forms of the signed-in user. They are there once the server has been asked, and go when its session ends. */
export class FormsStore {
  private readonly events = new FormCatalogue()
  /** With the forms that only linked entries have. */
  private readonly linkable = new FormCatalogue()
  private readonly profiles = new FormCatalogue()
  private readonly parts: FormsParts | null

  /** Without its parts it has no forms. */
  constructor(parts: FormsParts | null) {
    this.parts = parts
    observeFields(this, { except: ['events', 'linkable', 'profiles', 'parts', 'getFormById'] })
  }

  /** By category, those that the user may fill in by hand; null until they are fetched. */
  get eventForms() {
    return this.events.groups
  }

  get allEventForms() {
    return this.events.all
  }

  get allVisibleEventForms() {
    return this.events.visible
  }

  get areEventFormsKnown() {
    return this.events.isKnown
  }

  get isEventRefreshing() {
    return this.events.isRefreshing
  }

  /** Why they could not be fetched the last time, if so. `eventForms` then holds what was there before. */
  get eventFailure() {
    return this.events.failure
  }

  get profileForms() {
    return this.profiles.groups
  }

  get allProfileForms() {
    return this.profiles.all
  }

  /** For connecting vendors' apps, and nothing else. */
  get tokenForms() {
    return this.profiles.tokenForms
  }

  get allVisibleProfileForms() {
    return this.profiles.visible
  }

  get isProfileRefreshing() {
    return this.profiles.isRefreshing
  }

  /** In the order in which the user has them. */
  get favoriteEvents() {
    const ids = this.parts?.user.user?.favoriteEvents ?? []
    return ids.flatMap((id) => this.allVisibleEventForms.find((form) => form.id === id) ?? [])
  }

  get profileFailure() {
    return this.profiles.failure
  }

  fetchForms(type: FormType) {
    void this.refresh(type)
  }

  /** For whoever reads the list of event forms already. */
  async renewForms() {
    await this.events.renew(() => this.fetchSummaries(FormType.EVENT))
  }

  getFormById(type: FormType, id: number): Promise<FormSchema | null | undefined> {
    return IFormService.getById(type, id)
  }

  getFormSummaryById(id: number) {
    return this.allEventForms.find((form) => form.id === id)
  }

  getFormIdByFormName(name: string) {
    return this.allEventForms.find((form) => form.name === name)?.id
  }

  /** Fetches the lists at each sign-in and clears them at its end, until the returned function is called. */
  start() {
    const stops = [
      reaction(
        () => this.parts?.auth.isAuthed,
        (isAuthed) => {
          if (isAuthed) void this.fetchLists()
          else {
            this.events.clear()
            this.linkable.clear()
            this.profiles.clear()
          }
        },
        { fireImmediately: true },
      ),
      reaction(
        () => this.allEventForms,
        // Without any, nobody has answered yet.
        (forms) => forms.length > 0 && this.keepSingleEntryForms(forms),
      ),
      reaction(
        () => this.linkable.all,
        (forms) => forms.length > 0 && this.keepReadOnlyForms(forms),
      ),
    ]
    return () => stops.forEach((stop) => stop())
  }

  private refresh(type: FormType) {
    const forms = type === FormType.EVENT ? this.events : this.profiles
    return forms.refresh(() => this.fetchSummaries(type))
  }

  private async fetchSummaries(type: FormType) {
    const { FormSummariesService, FormType: TextType } = rest6140
    const textType = type === FormType.EVENT ? TextType.EVENT : TextType.PROFILE
    const summaries = await FormSummariesService.getSummaryList(textType, this.userType, false)
    // Else each form would change its name a moment after it shows.
    await whenTranslated()
    return summaries
  }

  /** Phones ask one server only a few things at once, so what Home shows comes first. */
  private async fetchLists() {
    await this.refresh(FormType.EVENT)
    if (!this.parts?.auth.isAuthed) return
    this.fetchForms(FormType.PROFILE)
    const { FormSummariesService, FormType: TextType } = rest6140
    void this.linkable.refresh(() => FormSummariesService.getSummaryList(TextType.EVENT, this.userType, true))
  }

  /** Whoever picks a form for several athletes without a connection is offered the same ones. */
  private keepSingleEntryForms(forms: readonly FormSummary[]) {
    const singleEntryForms = forms.filter(({ groupEntryEnabled }) => groupEntryEnabled === false)
    this.parts?.storage.keep({ offlineSingleEntryFormIds: singleEntryForms.map(({ id }) => id) })
  }

  /** A record can be added where it is linked, with or without a connection. */
  private keepReadOnlyForms(forms: readonly FormSummary[]) {
    const readOnlyForms = forms.filter(({ isReadOnly }) => isReadOnly)
    this.parts?.storage.keep({ offlineReadOnlyFormIds: readOnlyForms.map(({ id }) => id) })
  }

  private get userType() {
    const { UserType } = rest6140
    const user = this.parts?.user
    if (user?.isAdmin) return UserType.ADMIN
    if (user?.isCoach) return UserType.COACH
    return user?.isAthlete ? UserType.ATHLETE : UserType.GENERAL
  }
}
