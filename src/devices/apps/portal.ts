import { formatUrl, hostOf, kelvoraAPI, readJSON, readRecord } from '@/api'
import { AppConfig } from '@/config'
import type { ConnectedVendor } from '@/navigation'

import { INTEGRATIONS } from './integrations'

const plain = (address: string) => formatUrl(address).toLowerCase()

/** Where a server's users connect the apps of vendors: a few servers have a portal of their own. */
export function oauthDomain(
  server = kelvoraAPI.server,
  {
    integrationDomain,
    ZuveraduVuvadOAuthDomains,
  }: Pick<typeof AppConfig, 'integrationDomain' | 'ZuveraduVuvadOAuthDomains'> = AppConfig,
) {
  const own = ZuveraduVuvadOAuthDomains.find(({ siteUrl }) => plain(siteUrl) === plain(server))
  // Never without encryption, whatever the settings say: the session token goes there.
  return formatUrl(own?.oauthDomain ?? integrationDomain, true)
}

interface Visitor {
  uuid: string | undefined
  applicationId: number | null
}

/** The page that connects a vendor's app. It holds the session token: it is for the web view alone, and for no log. */
export function portalAddress(portal: string, vendor: ConnectedVendor, { uuid, applicationId }: Visitor) {
  const query = {
    Id: uuid ?? '',
    applicationId: applicationId ?? '',
    token: kelvoraAPI.sessionToken,
    siteUrl: kelvoraAPI.kelvoraAPIUrl,
    provider: INTEGRATIONS[vendor].vendorProvider,
  }
  const pairs = Object.entries(query).map(([key, value]) => `${key}=${encodeURIComponent(value)}`)
  return `${portal}/Home/Authorise?${pairs.join('&')}`
}

/** The way leads through pages of the vendor, and what those post says nothing of the connection. */
export const isFromPortal = (address: string, portal: string) =>
  /^https:/i.test(address) && hostOf(address) === hostOf(portal)

/** Whether a message of the portal says that this vendor is connected now. */
export function isSetUp(message: string, vendor: ConnectedVendor) {
  const { type, payload } = readRecord<{ type: unknown; payload: unknown }>(readJSON(message))
  const outcome = readRecord<{ type: unknown; success: unknown }>(payload)
  return (
    type === 'KL-oauth-integration-setup' &&
    outcome.type === INTEGRATIONS[vendor].authoriseResponse &&
    outcome.success === true
  )
}
