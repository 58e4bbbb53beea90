import { type SiteData, sites } from './data/sites.ts'

export interface SignIn {
  /** The address to type as the site. */
  site: string
  username: string
  password: string
  /** What this sign-in shows. */
  shows: string
}

const signInsOf = ({ host, name, people }: SiteData): SignIn[] =>
  people().flatMap(({ user, password, shows }) =>
    shows === undefined ? [] : [{ site: `${host}/${name}`, username: user.username, password, shows }],
  )

/** One sign-in for each role and for each way into the app. */
export const signIns: readonly SignIn[] = sites.flatMap(signInsOf)

/** The sign-ins as a text for people who try the app. */
export const describeSignIns = (): string =>
  sites
    .map((site) => {
      const lines = signInsOf(site).map(
        ({ username, password, shows }) => `  ${username.padEnd(18)} ${password}   ${shows}`,
      )
      return [`Site address: ${site.host}/${site.name}`, ...lines].join('\n')
    })
    .join('\n\n')
