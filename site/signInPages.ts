import type { Person } from './data/people.ts'
import { escapeHtml, pageReply, redirectReply } from './html.ts'
import type { Call } from './operations/call.ts'
import { startSession } from './operations/signIn.ts'
import { RpcException } from './refusals.ts'
import { readCookie, type SiteReply, type SiteRequest } from './request.ts'

type PageCall = Omit<Call, 'args'>

const signInForm = (provider: string, username: string, problem = '') =>
  pageReply(
    provider,
    `<form method="post">
      ${problem && `<p role="alert">${escapeHtml(problem)}</p>`}
      <label>User name <input name="username" value="${escapeHtml(username)}" autocapitalize="none" required></label>
      <label>Password <input name="password" type="password" required></label>
      <button>Sign in</button>
    </form>`,
  )

/** A provider's cookie: whoever has signed in there once is let in again without a question, unless the app asks for one. */
const REMEMBERED = 'provider-user'

/** Shows a provider's form until somebody has signed in with it. `onSuccess` gets the cookies that the provider sets. */
const signInWith = (
  provider: string,
  { organisation }: PageCall,
  { method, body, headers, query }: SiteRequest,
  onSuccess: (person: Person, cookies: string[]) => SiteReply,
): SiteReply => {
  if (method !== 'POST') {
    const known = query['prompt'] === 'login' ? '' : readCookie(headers, REMEMBERED)
    const person = known && organisation.accounts.find(known)
    return person ? onSuccess(person, []) : signInForm(provider, '')
  }
  const { username = '', password = '' }: { username?: string; password?: string } = Object(body)
  try {
    const person = organisation.accounts.byProvider(username, password)
    return onSuccess(person, [`${REMEMBERED}=${person.user.username}; Path=/`])
  } catch (error) {
    if (error instanceof RpcException) return signInForm(provider, username, error.message)
    throw error
  }
}

/** The page of the single sign-on. It leaves the session in a cookie and ends at the page that the app waits for. */
export const singleSignOnPage = (call: PageCall, request: SiteRequest): SiteReply =>
  signInWith(call.organisation.description.ssoOrgName ?? 'Club Login', call, request, (person, ownCookies) => {
    startSession(call, person)
    const cookies = [`JSESSIONID=${call.session?.token}; Path=/`, 'activeSession=true; Path=/', ...ownCookies]
    // The website has a finishing page of its own.
    const isForApp = request.query['appType'] === 'zuvapp'
    return redirectReply(isForApp ? '../zuvsso.html' : '../main.html', { 'set-cookie': cookies })
  })

/** The page of the OAuth provider. It leads back into the app with a code that proves who signed in. */
export const oAuthPage = (call: PageCall, request: SiteRequest): SiteReply =>
  signInWith(call.organisation.description.oAuthOrgName ?? 'Sign in', call, request, (person, cookies) => {
    const { redirect = '', state = '' } = request.query
    const code = call.organisation.accounts.giveOneTimeToken(person)
    return redirectReply(`${redirect}?${new URLSearchParams({ code, state })}`, { 'set-cookie': cookies })
  })
