import type { FileSystem } from './contract'

/** Files live in the browser's cache storage, under addresses that no server answers. */
const FOLDER = '/device-files'

const openCache = () => caches.open('device-files')

const plain = (path: string) => path.replace(/^file:\/\//, '')
const addressOf = (path: string) => FOLDER + plain(path).split('/').map(encodeURIComponent).join('/')

/** Also reads the "blob:" and "data:" addresses that pickers give. */
export async function readFile(path: string) {
  if (/^(blob|data):/.test(path)) return (await fetch(path)).blob()
  const found = await (await openCache()).match(addressOf(path))
  if (!found) throw new Error('No such file')
  return found.blob()
}

export async function writeFile(path: string, content: Blob) {
  await (await openCache()).put(addressOf(path), new Response(content))
}

async function addressesWithin(path: string) {
  // The cache lists its requests with full addresses, so the origin has to stand before the path
  // to compare them.
  const start = new URL(addressOf(path), location.origin).href
  const requests = await (await openCache()).keys()
  // The slash keeps neighbours out: "/cache/a" finds itself and "/cache/a/b", but not "/cache/ab".
  return requests.map(({ url }) => url).filter((url) => url === start || url.startsWith(`${start}/`))
}

export const files: FileSystem = {
  cacheFolder: '/cache',
  downloadsFolder: '/downloads',
  locate: plain,
  addressForView: async (path) => (path.startsWith('blob:') ? path : URL.createObjectURL(await readFile(path))),
  exists: async (path) => (await addressesWithin(path)).length > 0,
  // Folders are nothing but the beginnings of their files' names.
  makeFolder: async () => {},
  copy: async (from, to) => writeFile(to, await readFile(from)),
  async move(from, to) {
    // The old file goes only after the new one is written, so a failed write loses nothing.
    await writeFile(to, await readFile(from))
    await files.remove(from)
  },
  async remove(path) {
    const cache = await openCache()
    const addresses = await addressesWithin(path)
    await Promise.all(addresses.map((address) => cache.delete(address)))
  },
  totalSpace: async () => (await navigator.storage.estimate()).quota ?? 0,
  async freeSpace() {
    const { quota = 0, usage = 0 } = await navigator.storage.estimate()
    return quota - usage
  },
  async open(path) {
    window.open(URL.createObjectURL(await readFile(path)), '_blank')
    return true
  },
}
