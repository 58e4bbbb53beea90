import { track } from '@/analytics'
import {
  type ApplicationDetails,
  type Connection,
  inTime,
  isNamed,
  kelvoraAPI,
  logFailure,
  type LoginAction,
  type LoginResult,
  PATIENCE,
  type UserRecord,
} from '@/api'
import { accountStorage, type SavedAccount } from '@/storage'

import type { SessionParts } from './SessionParts'
import { forgetUser, type SignOut } from './signOut'
import { connectBeside, setSessionCookie } from './siteConnection'

/**
 * The steps that the server still wants, none of them when the list is empty. False when nobody was signed in: the
 * server named no user, or a newer sign-in or a sign-out took this one's place. Everything else that goes wrong rejects.
 */
export type SignInResult = readonly LoginAction[] | false

/**
 * The account whose user can't show its PIN, finger or face. Nobody else is let in then, and what has guarded the account
 * goes once they are in: anybody can stand in front of a kiosk, so nothing goes before.
 */
export type Regained = SavedAccount | undefined

const describeSite = (details: ApplicationDetails | null) => ({
  active: true,
  url: kelvoraAPI.kelvoraAPIUrl,
  applicationName: details?.applicationName || kelvoraAPI.site,
  kelvoraVersion: details?.buildNumber?.toString(),
  terms: details?.terms,
  timezoneOffset: details?.timezoneOffset ?? 0,
  preferredDateFormat: details?.preferredDateFormat,
  site: details ?? undefined,
})

export type Site = ReturnType<typeof describeSite>

/** One way to sign in. */
export interface Attempt {
  at: Connection
  /** Gives nothing when the server names no user. */
  ask: () => Promise<LoginResult | null>
  event: Record<string, unknown> | null
  /** Asked while the server is silent. Nobody waits for it whom the device lets in as well. */
  isKnownHere?: (() => Promise<boolean>) | undefined
  save: (site: Site, result: LoginResult) => Promise<unknown>
}

/** A page where a provider asks who somebody is. Its answer comes in as a link. */
interface ProviderPage {
  at: Connection
  regained: Regained
}

/** Whom the app asks for, as long as they are there. */
const ownerOf = ({ id }: UserRecord, url: string) => `${url}~${id}`

/** The one way in for whoever was let in, however that was. */
export function createEntrance(parts: SessionParts, { forgetAccount, leave }: SignOut) {
  const { accounts, offline, session, storage, user } = parts

  /** The server has let somebody in of whom not everything is written yet. */
  let isHalfIn = false

  let providerPage: ProviderPage | null = null

  /** Whoever signs in may have chosen their account while another one's store was still open. */
  const isOpenElsewhere = () => {
    const id = accounts.currentAccount?.id
    return storage.storage !== null && (id === undefined || storage.storage.id !== accountStorage(id).id)
  }

  /**
   * Otherwise the entries that wait in one user's store would go to the server as another's. They are out at once, as
   * after every `leave`.
   */
  async function leaveOthers(isSameUser: boolean) {
    try {
      if (isSameUser && !isOpenElsewhere()) {
        session.setIsAuthed(false)
        session.setIsUnattended(false)
        offline.setIsAuthedOffline(false)
      } else if (session.isAuthed || storage.storage) {
        await leave()
      } else if (accounts.currentAccount?.type === 'session') {
        // The server has ended the session of somebody who wasn't to be remembered.
        await forgetAccount(accounts.currentAccount.id)
      }
    } catch (error) {
      // The next start of the app tries again.
      logFailure('[AUTH] What is left of who was here before', error)
    }
  }

  /**
   * The one order in which everything is written. Nothing changes on this device before the server has let the user in:
   * until then whoever is at work goes on, and a refusal leaves all as it was. A renewal says itself how long it is wanted:
   * it ends nobody's sign-in by hand.
   */
  async function enter(
    { at, ask, event, isKnownHere, save }: Attempt,
    isRenewalWanted?: () => boolean,
  ): Promise<SignInResult> {
    let isNewest = isRenewalWanted ?? session.startAttempt()
    const answerOf = <Answer>(asked: Promise<Answer>) => {
      const answer = inTime(asked, PATIENCE, 'the server').catch(async (error: unknown) => {
        // A renewal has nobody who would give it up.
        const isPatient = isNamed(error, 'RequestTimeoutException') && !isRenewalWanted && !(await isKnownHere?.())
        return isPatient ? asked : Promise.reject(error)
      })
      return offline.whileOnline(answer)
    }
    const isWanted = () => {
      if (!isNewest() && isRenewalWanted) throw new Error('Somebody has signed in or out meanwhile')
      return isNewest()
    }
    // It needs no session, so nobody waits for it after the sign-in, and it has a connection of its own: its answer must not
    // put another session in the place of the new one.
    const describe = () => session.fetchApplicationDetails(connectBeside(at.kelvoraAPIUrl))
    const description = describe()
    description.catch(() => {})
    try {
      const result = await answerOf(ask())
      if (!isWanted() || !result) return false
      // One more try, as what has let the user in may count once, like a link.
      const details = await answerOf(description.catch(describe))
      if (!isWanted()) return false

      // Nothing is waited for in between, so nobody gives up, and nobody else comes.
      let left: Promise<void> | undefined
      if (!isRenewalWanted) {
        left = leaveOthers(accounts.isOwnedBy(accounts.currentAccount, result.user, at.kelvoraAPIUrl))
        isHalfIn = true
        isNewest = session.startAttempt()
        providerPage = null
      }
      kelvoraAPI.take(at)
      kelvoraAPI.setOwner(ownerOf(result.user, at.kelvoraAPIUrl))
      const loginActions = result.loginActions ?? []
      user.populateUser(result)
      offline.setUser(result)
      if (event) track('User Logged In', event)
      session.setLoginActions(loginActions)
      session.setApplicationDetails(details)
      // The token may have been renewed with each answer.
      await Promise.all([left, save(describeSite(details), result)])
      if (!isNewest()) return false
      await setSessionCookie()
      if (!isNewest()) return false
      isHalfIn = false
      return loginActions
    } finally {
      if (!isRenewalWanted && isNewest()) session.endAttempt()
    }
  }

  /** The same for somebody whom the device knows, without a server. */
  function enterOffline(account: SavedAccount, kept: LoginResult, username: string): readonly LoginAction[] {
    void leaveOthers(accounts.currentAccount?.id === account.id)
    session.endAttempt()
    providerPage = null
    // Whatever session is held may lack a second factor. When the connection returns, the account signs in anew.
    kelvoraAPI.setSessionToken('')
    kelvoraAPI.setOwner(ownerOf(kept.user, account.url))
    user.populateUser(kept)
    offline.setUser(kept)
    storage.setStorage(accountStorage(account.id))
    // The copy was made when every step was done. Only terms can ask to be accepted again without a server.
    const asked = kept.loginActions?.filter(({ type }) => type === 'termsdocumentloginaction') ?? []
    const withdrawn = offline
      .getOfflineTerms()
      .filter(({ accepted }) => !accepted)
      .map(({ id }) => ({ type: 'termsdocumentloginaction' as const, value: { documentId: id, username } }))
    const loginActions = [...asked, ...withdrawn]
    session.setLoginActions(loginActions)
    session.setApplicationDetails(account.site ?? null)
    offline.loseServer()
    accounts.switchAccount(account.id)
    return loginActions
  }

  return {
    enter,
    enterOffline,

    abandonSignIn: () => {
      session.endAttempt()
      if (isHalfIn) forgetUser(parts)
      isHalfIn = false
    },

    connectForProvider: async (at: Connection, regained: Regained) => {
      const isAtWork = session.isAuthed || storage.storage !== null
      const isElsewhere = at.kelvoraAPIUrl !== kelvoraAPI.kelvoraAPIUrl
      const left = isAtWork && isElsewhere ? leave() : undefined
      if (!isAtWork || isElsewhere) kelvoraAPI.take(at)
      providerPage = { at, regained }
      await left
    },

    /** The newest one that was opened, until somebody has signed in. */
    findProviderPage: () => providerPage,
  }
}

export type Entrance = ReturnType<typeof createEntrance>
