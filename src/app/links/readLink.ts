import { formatUrl, kelvoraAPI } from '@/api'
import { AppConfig } from '@/config'
import type { AppRoutes } from '@/navigation'

const MODULES = ['form', 'event', 'dashboard', 'report'] as const
type Module = (typeof MODULES)[number]

/** What a link asks for. Each kind carries only what it is known to carry: a link comes from anybody. */
export type IncomingLink =
  | { kind: 'kioskHandover'; migration: string; username: string; url: string }
  | { kind: 'mobileHandover'; app: string; cipher: string; iv: string }
  | { kind: 'oAuthReturn'; server: string; site: string; code: string; state: string }
  | { kind: 'magic'; server: string; site: string; token: string }
  | { kind: 'page'; page: Page }
  | { kind: 'record'; user: string; site: string; module: Module; id: number; formId: number | undefined }

/** Pages that links on the product's sign-in host name. */
type Page = {
  [Name in 'Tabs' | 'DashboardView' | 'TermsList' | 'TermsView']: { name: Name; params: AppRoutes[Name] }
}['Tabs' | 'DashboardView' | 'TermsList' | 'TermsView']

const PAGES: readonly { path: RegExp; open: (id: string) => Page }[] = [
  { path: /^settings$/, open: () => ({ name: 'Tabs', params: { screen: 'Settings' } }) },
  { path: /^dashboards\/([^/]+)$/, open: (id) => ({ name: 'DashboardView', params: { id: Number(id) } }) },
  { path: /^terms$/, open: () => ({ name: 'TermsList', params: undefined }) },
  { path: /^terms\/([^/]+)$/, open: (id) => ({ name: 'TermsView', params: { id } }) },
]

const FORMER_APP = `${AppConfig.CUSTOM_URL_SCHEME}migrate?`

/** A name that no value follows is taken along with what stands after it, or a long link would be read over and over. */
const PARAMETER = /[?&]([^=#]+)(?:=([^&#]*)|(?=#|$))/g

/** The parameters as they stand in the link: nothing is decoded. */
const getURLParameters = (link: string): Record<string, string> =>
  Object.fromEntries(
    [...link.matchAll(PARAMETER)].flatMap(([, name = '', value]) => (value === undefined ? [] : [[name, value]])),
  )

/** The decoded parameters of a query that stands alone. A value keeps the "=" signs that it ends with. */
const manuallyGetURLParameters = (query: string): Record<string, string> =>
  Object.fromEntries(
    query.split('&').map((part) => {
      const end = part.includes('=') ? part.indexOf('=') : part.length
      return [decodeURIComponent(part.slice(0, end)), decodeURIComponent(part.slice(end + 1))]
    }),
  )

const isSiteAddress = (address: string) => kelvoraAPI.isValidKelvoraURL(formatUrl(address, true))

const readKioskHandover = (link: string): IncomingLink | undefined => {
  const { migration } = getURLParameters(link)
  if (!migration) return undefined
  const { username, URL: url }: Record<string, unknown> = JSON.parse(decodeURIComponent(migration))
  if (typeof username !== 'string' || typeof url !== 'string' || !isSiteAddress(url)) return undefined
  return { kind: 'kioskHandover', migration, username, url }
}

const readMobileHandover = (link: string): IncomingLink | undefined => {
  if (!link.startsWith(FORMER_APP)) return undefined
  const { app, cipher = '', iv = '' } = manuallyGetURLParameters(link.slice(FORMER_APP.length))
  return app === 'athlete' ? { kind: 'mobileHandover', app, cipher, iv } : undefined
}

const readOAuthReturn = (link: string): IncomingLink | undefined => {
  const prefix = [AppConfig.CUSTOM_URL_SCHEME, AppConfig.OAUTH_LINK_PREFIX]
    .map((start) => `${start}oauth/`)
    .find((start) => link.startsWith(start))
  if (!prefix) return undefined
  const [server = '', site = ''] = (link.slice(prefix.length).split('?')[0] ?? '').split('/')
  const { code, state } = getURLParameters(link)
  if (!code || !state || !isSiteAddress(`${server}/${site}`)) return undefined
  return { kind: 'oAuthReturn', server, site, code, state }
}

const readMagic = (link: string): IncomingLink | undefined => {
  const { server, site, token } = getURLParameters(link)
  if (!server || !site || !token || !isSiteAddress(`${server}/${site}`)) return undefined
  return { kind: 'magic', server, site, token }
}

const readPage = (link: string): IncomingLink | undefined => {
  if (!link.startsWith(AppConfig.OAUTH_LINK_PREFIX)) return undefined
  const [path = ''] = link.slice(AppConfig.OAUTH_LINK_PREFIX.length).split(/[?#]/)
  for (const page of PAGES) {
    const match = page.path.exec(path)
    if (match) return { kind: 'page', page: page.open(decodeURIComponent(match[1] ?? '')) }
  }
  return undefined
}

const readRecord = (link: string): IncomingLink | undefined => {
  const { user, site, module: name, id, formId } = getURLParameters(link)
  const module = MODULES.find((known) => known === name)
  if (!user || !site || !module || !Number(id)) return undefined
  return { kind: 'record', user, site, module, id: Number(id), formId: Number(formId) || undefined }
}

const READERS = [readKioskHandover, readMobileHandover, readOAuthReturn, readMagic, readRecord, readPage]

/** Ours are far shorter. */
const LONGEST_LINK = 16_000

/**
 * Nothing for a link that is malformed or none of ours, and for the product's bare address: that only opens the app,
 * where people are as they left it.
 */
export const readLink = (link: string): IncomingLink | undefined => {
  if (link.length > LONGEST_LINK) return undefined
  try {
    for (const read of READERS) {
      const found = read(link)
      if (found) return found
    }
  } catch {
    // Text that can't be decoded or parsed: not a link that we ever sent.
  }
  return undefined
}
