import { reaction } from 'mobx'

import { FormType, kelvoraAPI } from '@/api'
import { forgetQuestions } from '@/api/behind'
import { UploadStore } from '@/files'
import { fetchFormSummaryTranslations, type Field } from '@/forms/engine'
import type { CalculationRunner } from '@/forms/entry/open/FieldCalculator'
import type { FormRequest } from '@/forms/entry/open/formRequest'
import { OpenForm } from '@/forms/entry/open/OpenForm'
import type { ReadyForm } from '@/forms/entry/open/ReadyForm'
import { recalculate } from '@/forms/entry/open/recalculate'
import { keepUnfinished, showUnfinished } from '@/forms/entry/open/unfinished'
import { createRunner } from '@/forms/entry/open/runnerForTests'
import { FormsStore } from '@/forms/entry/lists/FormsStore'
import { i18n } from '@/i18n'
import { createOffline } from '@/offline/createOffline'
import { AccountsStore } from '@/session/AccountsStore'
import { createAuth } from '@/session/Auth'
import { getProfileCredentialsFromKeychain } from '@/session/credentials'
import { ServerSession } from '@/session/ServerSession'
import { followConnection, followSignIn } from '@/session/sessionEffects'
import { UserStore } from '@/session/UserStore'
import { SettingsStore } from '@/settings/SettingsStore'
import { CurrentStorage, defaultStorage, findUnfinishedForms, type SecureStorage, type UnfinishedKey } from '@/storage'

const PASSWORD = 'Northside7'

type Opening = Pick<FormRequest, 'formId'> & Partial<FormRequest>

/** What is typed into the form outlasts the app. Where nothing can be typed any more, it can be read and discarded. */
function keep(ready: ReadyForm, request: FormRequest, account: SecureStorage, key: UnfinishedKey) {
  if (!ready.viewModel.isReadOnly) return keepUnfinished(ready, request, account, key)
  showUnfinished(ready, account, key)
  return (isDiscarded: boolean) => {
    if (isDiscarded) account.remove(key)
  }
}

/** All stores that have a part in keeping and sending entries, started as the app's holders start them. */
export function startApp(runner: CalculationRunner = createRunner(() => ({})).runner) {
  kelvoraAPI.reset()
  forgetQuestions()
  i18n.startAnew()
  kelvoraAPI.setAppId('com.example.qpx')
  // What the app before still waited for has ended with it.
  void fetchFormSummaryTranslations(undefined)
  const storage = new CurrentStorage()
  const { offline, forms: offlineForms, queue, sync, start } = createOffline(storage)
  const accounts = new AccountsStore(defaultStorage)
  const user = new UserStore()
  const parts = { accounts, offline, session: new ServerSession(), storage, user }
  const auth = createAuth(parts)
  const settings = new SettingsStore(() => [])
  storage.setOpenSettings(settings)
  const forms = new FormsStore({ auth, storage, user })
  const uploads = new UploadStore({
    get account() {
      return auth.isSignedIn ? storage.storage : null
    },
    getApiToken: () => user.getApiToken(),
  })
  const stops = [
    reaction(
      () => storage.storage,
      (opened) => settings.openAccount(opened),
      { fireImmediately: true },
    ),
    followSignIn(parts, () => {}),
    followConnection(parts, auth),
    start(),
    uploads.start(),
  ]
  const sources = { accounts, forms, offline, offlineForms, queue, uploads, user }
  queue.calculateWith((event, schema) => recalculate(event, schema, sources, runner))

  return {
    auth,
    offline,
    offlineForms,
    queue,
    sync,
    user,
    /** What the holders of further stores give them. */
    holders: { accounts, auth, forms, offline, settings, storage, user },
    stop: () => stops.forEach((stop) => stop()),

    /** Tells whether somebody is in. */
    async signIn(username: string) {
      if (offline.isOfflineMode) {
        const account = accounts.accounts.find((saved) => saved.username === username)
        const credentials = account && (await getProfileCredentialsFromKeychain(account.id))
        if (!credentials) return false
        await auth.offlineLoginWithPassword(username, PASSWORD, account, credentials)
        offline.setIsAuthedOffline(true)
        return true
      }
      kelvoraAPI.setServer('demo.example.com')
      kelvoraAPI.setSite('northside')
      if (!(await auth.loginWithPassword(username, PASSWORD, true))) return false
      auth.setIsAuthed(true)
      return true
    },

    /** A new entry, or a stored one. `leave` closes the form. */
    async openForm(given: Opening) {
      const request = {
        formType: FormType.EVENT,
        formIsReadOnly: false,
        isOfflineEntry: offline.isOfflineMode,
        ...given,
      }
      const openForm = new OpenForm(request, sources, runner)
      await openForm.load()
      const { ready: opened } = openForm
      const account = storage.storage
      if (!opened || !account) return null
      let endKeeping = keep(opened, request, account, openForm.unfinishedKey)
      // A form that changes under somebody's hands is another one from then on.
      const stopFollowing = reaction(
        () => openForm.ready,
        (ready) => {
          endKeeping(false)
          endKeeping = ready ? keep(ready, request, account, openForm.unfinishedKey) : () => {}
        },
        // As a screen does, which draws the new one a moment later.
        { scheduler: (follow) => void Promise.resolve().then(follow) },
      )
      return {
        get ready() {
          return openForm.ready ?? opened
        },
        get saving() {
          return openForm.saving
        },
        get viewModel() {
          return openForm.viewModel
        },
        unfinishedKey: openForm.unfinishedKey,
        linkFrom: (field: Field) => openForm.linkFrom(field),
        leave(isDiscarded: boolean) {
          stopFollowing()
          openForm.close()
          endKeeping(isDiscarded)
        },
      }
    },

    /** What opens the forms that this user had to leave unfinished. */
    findUnfinished: () => (storage.storage ? findUnfinishedForms(storage.storage) : []),
  }
}

export type OpenedForm = NonNullable<Awaited<ReturnType<ReturnType<typeof startApp>['openForm']>>>
