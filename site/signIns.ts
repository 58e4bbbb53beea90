import { SIGN_IN_ORIGIN, type SiteData, sites } from './data/sites.ts'

export interface SignIn {
  /** The address to type as the site. */
  site: string
  username: string
  password: string
  /** What this sign-in shows. */
  shows: string
}

const signInsOf = ({ host, name, ...data }: SiteData): SignIn[] =>
  data
    .people()
    .flatMap(({ user, password, shows }) =>
      shows === undefined ? [] : [{ site: `${host}/${name}`, username: user.username, password, shows }],
    )

/** The link that an invited person gets. In a browser the app takes it from its own address. */
const invitation = (address: string, { host, name }: SiteData, token: string): string => {
  const link = `${SIGN_IN_ORIGIN}/?${new URLSearchParams({ server: host, site: name, token })}`
  return `${address}/?${new URLSearchParams({ link })}`
}

const describeSite = (site: SiteData, address: string): string => {
  const names = signInsOf(site).map(({ username, password, shows }) => `  ${username.padEnd(16)} ${password}  ${shows}`)
  const links = site.people().flatMap(({ user, linkToken, linkExpired }) => {
    if (linkToken === undefined) return []
    return [
      `  A sign-in link for ${user.firstName}${linkExpired ? ', which has expired' : ''}:`,
      `  ${invitation(address, site, linkToken)}`,
    ]
  })
  return [`Site address: ${site.host}/${site.name}`, ...names, ...links].join('\n')
}

/** The sign-ins as a text for people who try the app at this server's address. */
export const describeSignIns = (address: string): string =>
  [
    ...sites.map((site) => describeSite(site, address)),
    'The pages of single sign-on and OAuth take the same names and passwords. One-time codes appear here.',
  ].join('\n\n')
