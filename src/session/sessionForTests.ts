/*
 * Runs the real stores and effects of the session on doubles for HTTP, cookies, credentials and
 * stored texts. `serve` sets what the site answers, `startSession` joins the parts and gives one
 * `stop` for the effects, and `startSignedIn` goes on until Anna is at work. The doubles and
 * `kelvoraAPI` outlive a session, so a second start can find what the first one left.
 */
import { reaction } from 'mobx'

import { kelvoraAPI, type LoginResult, setRequestConfig } from '@/api'
import { OfflineStore } from '@/offline'
import { storedCookies } from '@/platform/cookies/double'
import { storedCredentials } from '@/platform/credentials/double'
import { answerRequests, type HttpReply, type HttpRequest, sentRequests } from '@/platform/http/double'
import { storedTexts } from '@/platform/key-value/double'
import { type AccountSettings, CurrentStorage, defaultStorage, type SecureStorage } from '@/storage'

import { AccountsStore } from './AccountsStore'
import { createAuth } from './Auth'
import { ServerSession } from './ServerSession'
import { followConnection, followSignIn, followSiteClock } from './sessionEffects'
import { UserStore } from './UserStore'

type Answers = Record<string, (request: HttpRequest) => unknown>

export const anna: LoginResult = {
  user: { id: 7, username: 'anna', language: 'English' },
  permissions: ['Enter Data'],
  isAthlete: true,
  isCoach: false,
  isAdmin: false,
}

const operationOf = ({ path }: HttpRequest) => path.slice(path.lastIndexOf('/') + 1)

/** What has been asked of the server, in order. */
export const askedOperations = () => sentRequests.map(operationOf)

/**
 * Goes on counting from test to test, so no two answers carry the same token.
 */
let tokens = 0

/** A site that knows Anna, and gives a new session token with every answer. */
export function serve(answers: Answers = {}) {
  // Built anew from the defaults with each call: an answer given to an earlier `serve` is gone
  // unless it is given again.
  const site: Answers = {
    getApplicationDescriptionMobile: () => ({ applicationName: 'North Side', buildNumber: '2025.1.0' }),
    loginUser: () => anna,
    ...answers,
  }
  answerRequests(async (request): Promise<Partial<HttpReply>> => {
    // An answer may be a promise that the test settles later. An operation without an answer gets
    // an empty reply instead of an error.
    const body = await site[operationOf(request)]?.(request)
    return { body, headers: { 'session-header': `token-${++tokens}` } }
  })
}

const holdSettings = (current: CurrentStorage) => (storage: SecureStorage | null) => {
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- as much of the settings as the session reads
  const account = { ...storage?.get('settings'), initialised: storage !== null } as AccountSettings
  // Changes the open account in place and stores the whole of it. Without a store the arguments
  // aren't even evaluated, so nothing changes and the result is false.
  const change = (changes: Partial<AccountSettings>) =>
    storage?.set('settings', Object.assign(account, changes)) ?? false
  current.setOpenSettings({
    settings: { account },
    storage,
    setMultipleSettings: (changes) => change(changes.account),
    setSoon: change,
  })
}

/** The app's session on a fresh device, or on one that is started again. */
export function startSession({ keepsDevice = false } = {}) {
  if (!keepsDevice) {
    for (const stored of [storedCookies, storedCredentials, storedTexts]) stored.clear()
    kelvoraAPI.reset()
  }
  // `askedOperations` thus counts from the latest start, also on a kept device.
  sentRequests.length = 0
  // As long as the app itself waits.
  setRequestConfig({ timeout: 1_200_000 })
  const storage = new CurrentStorage()
  reaction(() => storage.storage, holdSettings(storage), { fireImmediately: true })
  const offline = new OfflineStore(storage)
  const accounts = new AccountsStore(defaultStorage)
  const parts = { accounts, offline, session: new ServerSession(), storage, user: new UserStore() }
  const auth = createAuth(parts)
  const stops = [offline.start(), followSignIn(parts, () => {}), followConnection(parts, auth), followSiteClock(parts)]
  kelvoraAPI.setAppId('com.example.qpx')
  // A restart with a current account must not overwrite the address in use.
  if (!accounts.currentAccount) {
    kelvoraAPI.setServer('demo.example.com')
    kelvoraAPI.setSite('northside')
  }
  return { ...parts, auth, stop: () => stops.forEach((stop) => stop()) }
}

/** Anna is signed in and remembered, on a fresh device. */
export async function startSignedIn() {
  serve()
  const running = startSession()
  await running.auth.loginWithPassword('anna', 'pool-1', true)
  // The login alone doesn't open the session; this does.
  running.auth.setIsAuthed(true)
  return running
}
