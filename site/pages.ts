import { readFileSync } from 'node:fs'

import type { Person } from './data/people.ts'
import { otherHosts, SIGN_IN_ORIGIN } from './data/sites.ts'
import { readUpload } from './readUpload.ts'
import { escapeHtml, pageReply, redirectReply } from './html.ts'
import { selectEntries } from './selectEntries.ts'
import type { Call } from './operations/call.ts'
import type { Organisation } from './organisation.ts'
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

/** Pages and pictures are loaded with the session's cookie. */
const findViewer = ({ organisation, session }: PageCall, { headers }: SiteRequest): Person | undefined =>
  (session ?? organisation.sessions.find(readCookie(headers, 'JSESSIONID') ?? ''))?.person

/** Asks the app to open the entry behind a name. */
const OPEN_ENTRY = `addEventListener('click', ({ target }) => {
  if (!target.dataset.entry) return
  const message = { type: 'DBB-redirect-to-event', payload: JSON.parse(target.dataset.entry) }
  window.ReactNativeWebView?.postMessage(JSON.stringify(message))
})`

const latestScores = ({ entries, people }: Organisation, viewer: Person): string => {
  const lines = people.flatMap((person) => {
    const userIds = viewer.role === 'athlete' && viewer !== person ? [] : [person.user.id]
    const [newest] = selectEntries(entries, { formId: 101, userIds })
    const score = newest?.rows[0]?.['Wellness Score'] ?? ''
    const name = escapeHtml(`${person.user.firstName} ${person.user.lastName}`)
    const entry = newest && { eventID: Number(newest.id), formID: 101, userID: person.user.id }
    const button = `<button data-entry='${JSON.stringify(entry)}'>${name}</button>`
    return newest ? [`<tr><th scope="row">${button}</th><td>${escapeHtml(score)}</td></tr>`] : []
  })
  return `<table><tr><th>Athlete</th><th>Wellness</th></tr>${lines.join('')}</table><script>${OPEN_ENTRY}</script>`
}

const pages: Record<string, (call: PageCall, request: SiteRequest) => SiteReply> = {
  'samlsso/loginbysso': singleSignOnPage,
  'oauth/authorize': oAuthPage,
  'zuvsso.html': () => pageReply('You are signed in', '<p>The app goes on from here.</p>'),
  'main.html': () =>
    pageReply('You are signed in', '<p>This is the organisation’s website. The app goes another way.</p>'),
  background: () => fileReply('image/png', makeBackground()),

  profileimage: (call, request) => {
    const person = call.organisation.people.find(({ user }) => user.id === Number(request.query['userid']))
    return findViewer(call, request)
      ? fileReply('image/png', makePortrait(Number(person?.user.avatarId)))
      : textReply('You are not logged in', 403)
  },

  dashboard: (call, request) => {
    const viewer = findViewer(call, request)
    const dashboard = call.organisation.data.dashboards.find(({ id }) => id === Number(request.query['dashboardid']))
    if (!viewer || !dashboard) return pageReply('No access', '<p>Please sign in again.</p>', 403)
    return pageReply(dashboard.name.split('~~~')[0] ?? '', latestScores(call.organisation, viewer))
  },

  externalvideo: (_, { query }) =>
    query['repo'] === 'exercises' && query['id'] === 'squat.webm'
      ? fileReply('video/webm', readFileSync('site/data/squat.webm'))
      : textReply('There is no such video', 404),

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
