import { sites } from './data/sites.ts'
import { Organisation } from './organisation.ts'

/** The site that a control call means when it names none. */
export const FIRST_HOST = sites[0]?.host ?? ''

/** Each is made when it is first asked for: thousands of entries take a while. */
export class Organisations {
  readonly #made = new Map<string, Organisation>()

  find(host: string): Organisation | undefined {
    const data = sites.find((site) => site.host === host)
    if (data && !this.#made.has(host)) this.#made.set(host, new Organisation(data))
    return this.#made.get(host)
  }
}
