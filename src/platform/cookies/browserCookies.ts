import { localAddress } from '../http'
import { openStore } from '../key-value'

import type { CookieStore } from './contract'

/**
 * Every host's pages lie in a folder of this server, and so do their cookies. The browser shows them to those pages
 * alone, so what the app sets and what pages report is noted here, too.
 */
const notes = openStore('cookies')

const originOf = (address: string) => new URL(address).origin

function read(address: string) {
  const cookies = (notes.get(originOf(address)) ?? '').split('; ').filter(Boolean)
  return Object.fromEntries(
    cookies.map((cookie) => [cookie.slice(0, cookie.indexOf('=')), cookie.slice(cookie.indexOf('=') + 1)]),
  )
}

function note(address: string, cookies: Record<string, string>) {
  const texts = Object.entries(cookies).map(([name, value]) => `${name}=${value}`)
  notes.set(originOf(address), texts.join('; '))
}

function write(address: string, cookie: string) {
  const folder = localAddress(originOf(address)).replace(/\/$/, '')
  document.cookie = `${cookie}; path=${folder}; SameSite=Lax`
}

/** Takes a page's report: its origin, a blank and its cookies as it sees them. */
export function rememberCookies(report: string) {
  const end = report.indexOf(' ')
  notes.set(report.slice(0, end), report.slice(end + 1))
}

export const cookies: CookieStore = {
  get: async (address) => read(address),

  async set(address, name, value) {
    write(address, `${name}=${value}`)
    note(address, { ...read(address), [name]: value })
    return true
  },

  async clear() {
    for (const address of notes.keys()) {
      for (const name of Object.keys(read(address))) write(address, `${name}=; max-age=0`)
    }
    notes.clear()
  },
}
