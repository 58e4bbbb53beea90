import type { Person } from './data/people.ts'
import { otherHosts, SIGN_IN_ORIGIN } from './data/sites.ts'
import { readUpload } from './files.ts'
import { pageReply, redirectReply } from './html.ts'
import type { Call } from './operations/call.ts'
import { makeBackground, makePortrait } from './picture.ts'
import { readCookie, type SiteReply, type SiteRequest, textReply } from './request.ts'
import { oAuthPage, singleSignOnPage } from './signInPages.ts'

type PageCall = Omit<Call, 'args'>

/** What people upload is shown and never run. */
const fileReply = (type: string, body: Buffer): SiteReply => ({
  status: 200,
  headers: { 'content-type': type, 'content-security-policy': 'sandbox' },
  body,
})

const byFileToken = ({ organisation }: PageCall, token: string | undefined): Person | undefined =>
  organisation.people.find(({ user }) => user.skypeName === token)

const pages: Record<string, (call: PageCall, request: SiteRequest) => SiteReply> = {
  'samlsso/loginbysso': singleSignOnPage,
  'oauth/authorize': oAuthPage,
  'zuvsso.html': () => pageReply('You are signed in', '<p>The app goes on from here.</p>'),
  'main.html': () =>
    pageReply('You are signed in', '<p>This is the organisation’s website. The app goes another way.</p>'),
  background: () => fileReply('image/png', makeBackground()),

  profileimage: ({ organisation, session }, { headers, query }) => {
    const isSignedIn = session ?? organisation.sessions.find(readCookie(headers, 'JSESSIONID') ?? '')
    return isSignedIn
      ? fileReply('image/png', makePortrait(Number(query['userid'])))
      : textReply('You are not logged in', 403)
  },

  file: (call, { query }) => {
    if (!byFileToken(call, query['token'])) return textReply('You are not logged in', 403)
    const stored = call.organisation.files.get(Number(query['id']))
    return stored ? fileReply(stored.type, stored.content) : fileReply('image/png', makePortrait(Number(query['id'])))
  },
}

/** What the organisation's server answers beside its two families of operations. */
export const answerPage = (call: PageCall, request: SiteRequest, path: string): SiteReply => {
  const { organisation } = call
  if (request.path === '/x/fileupload' && request.method === 'POST') {
    const upload = readUpload(request)
    const person = byFileToken(call, upload?.token)
    if (!upload || !person) return textReply('You are not logged in', 403)
    organisation.keepUpload(person, upload)
    return textReply('')
  }
  // The app writes addresses in lower case.
  const page = pages[path.toLowerCase()]
  return page ? page(call, request) : textReply('Not found', 404)
}

/** Hosts beside the sites: the one whose addresses open the app, and those of public pages. */
export const answerOtherHost = ({ host, path, query }: SiteRequest): SiteReply => {
  if (`https://${host}` !== SIGN_IN_ORIGIN)
    return pageReply(otherHosts[host] ?? host, '<p>This page stands for them here.</p>')
  // A phone opens the app itself; in a browser the app takes the link from its own address.
  const link = `https://${host}${path}?${new URLSearchParams(query)}`
  return redirectReply(`/?${new URLSearchParams({ link })}`)
}
