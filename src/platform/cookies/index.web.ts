import { localAddress } from '../http'

import type { CookieStore } from './contract'

export * from './contract'

/** Every host's pages lie in a folder of their own, and so do their cookies. */
const folderOf = (address: string) => localAddress(new URL(address).origin)

/** A page reads only the cookies of its own path, so for the time of one reading this page takes the host's. */
function read(folder: string) {
  const { href } = location
  history.replaceState(history.state, '', folder)
  const text = document.cookie
  history.replaceState(history.state, '', href)
  return text
    .split('; ')
    .filter(Boolean)
    .map((cookie) => [cookie.slice(0, cookie.indexOf('=')), cookie.slice(cookie.indexOf('=') + 1)] as const)
}

const write = (folder: string, cookie: string) => {
  document.cookie = `${cookie}; path=${folder}; SameSite=Lax`
}

export const cookies: CookieStore = {
  get: async (address) => Object.fromEntries(read(folderOf(address))),

  async set(address, name, value) {
    const folder = folderOf(address)
    write(folder, `${name}=${value}`)
    return read(folder).some(([known]) => known === name)
  },

  async clear(address) {
    const folder = folderOf(address)
    for (const [name] of read(folder)) write(folder, `${name}=; max-age=0`)
  },
}
