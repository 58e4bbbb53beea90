import type { Person } from './data/people.ts'
import { escapeHtml, pageReply, redirectReply } from './html.ts'
import type { Call } from './operations/call.ts'
import { startSession } from './operations/signIn.ts'
import { RpcException } from './refusals.ts'
import type { SiteReply, SiteRequest } from './request.ts'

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

/** Shows a provider's form until somebody has signed in with it. */
const signInWith = (
  provider: string,
  { organisation }: PageCall,
  { method, body }: SiteRequest,
  onSuccess: (person: Person) => SiteReply,
): SiteReply => {
  if (method !== 'POST') return signInForm(provider, '')
  const { username = '', password = '' }: { username?: string; password?: string } = Object(body)
  try {
    return onSuccess(organisation.accounts.byProvider(username, password))
  } catch (error) {
    if (error instanceof RpcException) return signInForm(provider, username, error.message)
    throw error
  }
}

/** The page of the single sign-on. It leaves the session in a cookie and ends at the page that the app waits for. */
export const singleSignOnPage = (call: PageCall, request: SiteRequest): SiteReply =>
  signInWith(call.organisation.description.ssoOrgName ?? 'Club Login', call, request, (person) => {
    startSession(call, person)
    const cookies = [`JSESSIONID=${call.session?.token}`, 'activeSession=true'].map((cookie) => `${cookie}; Path=/`)
    // The website has a finishing page of its own.
    const isForApp = request.query['appType'] === 'zuvapp'
    return redirectReply(isForApp ? '../zuvsso.html' : '../main.html', { 'set-cookie': cookies })
  })

/** The page of the OAuth provider. It leads back into the app with a code that proves who signed in. */
export const oAuthPage = (call: PageCall, request: SiteRequest): SiteReply =>
  signInWith(call.organisation.description.oAuthOrgName ?? 'Sign in', call, request, (person) => {
    const { redirect = '', state = '' } = request.query
    const code = call.organisation.accounts.giveOneTimeToken(person)
    return redirectReply(`${redirect}?${new URLSearchParams({ code, state })}`)
  })
