import { randomUUID } from 'node:crypto'

import { dayText, makeEntry } from './data/entryBuilder.ts'
import type { Person } from './data/people.ts'
import { type Vendor, vendors } from './data/vendors.ts'
import { pageReply } from './html.ts'
import type { Organisation } from './organisation.ts'
import type { Organisations } from './organisations.ts'
import { type SiteReply, type SiteRequest, textReply } from './request.ts'
import { selectEntries } from './selectEntries.ts'

/** Whose session the app has sent along, when it belongs to the person whom the app names. */
const findVisitor = (organisations: Organisations, { Id, siteUrl = '', token = '' }: SiteRequest['query']) => {
  const organisation = organisations.find(siteUrl.split('/')[2] ?? '')
  const person = organisation?.sessions.find(token)?.person
  return organisation && person && person.user.uuid === Id ? { organisation, person } : undefined
}

/** Keeps the tokens that a vendor would give. */
const connect = (organisation: Organisation, { user }: Person, { form, tokens }: Vendor) => {
  const formId = form.schema.id
  const now = new Date()
  const [entry = makeEntry(-1, { formId, userId: user.id, enteredBy: user.id, start: now, minutes: 0, rows: [{}] })] =
    selectEntries(organisation.profiles, { formId, userIds: [user.id] })
  const given = Object.fromEntries(tokens.map((name) => [name, randomUUID()]))
  const row = { ...entry.rows[0], ...given, 'Connected On': dayText(now) }
  organisation.store(organisation.profiles, { ...entry, rows: { ...entry.rows, 0: row } })
}

const askPage = (vendor: Vendor) =>
  pageReply(
    vendor.name,
    `<form method="post">
      <p>May your organisation read what ${vendor.name} records of you?</p>
      <button name="answer" value="allow">Allow</button>
      <button name="answer" value="refuse">Refuse</button>
    </form>`,
  )

/** Tells the app how it went, and whoever comes back to the page as well. */
const outcomePage = (vendor: Vendor, success: boolean) => {
  const message = { type: 'KL-oauth-integration-setup', payload: { type: vendor.answer, success } }
  return pageReply(
    success ? `${vendor.name} is connected` : `${vendor.name} is not connected`,
    `<a href="">Ask again</a>
    <script>window.ReactNativeWebView?.postMessage('${JSON.stringify(message)}')</script>`,
  )
}

/** The pages on which people let their organisation read what a vendor's app records. The app opens the first one. */
export const portalPage = (organisations: Organisations, { method, path, query, body }: SiteRequest): SiteReply => {
  const vendor = vendors[query['provider'] ?? '']
  if (path !== '/Home/Authorise' || !vendor) return textReply('Not found', 404)
  const visitor = findVisitor(organisations, query)
  if (!visitor) return pageReply('No access', '<p>Please sign in again.</p>', 403)
  if (method !== 'POST') return askPage(vendor)
  const isAllowed = Object(body).answer === 'allow'
  if (isAllowed) connect(visitor.organisation, visitor.person, vendor)
  return outcomePage(vendor, isAllowed)
}
