import { Directory, File, Paths } from 'expo-file-system'

import type { FileSystem } from './contract'

/** Some callers put "file://" before a path as it is. */
function decode(path: string) {
  try {
    return decodeURIComponent(path)
  } catch {
    return path
  }
}

export const pathOf = ({ uri }: Directory | File) =>
  decode(uri)
    .replace(/^file:\/\//, '')
    .replace(/\/$/, '')

const downloadsFolder = pathOf(Paths.document)

function locate(path: string) {
  const plain = path.startsWith('file://') ? decode(path.slice('file://'.length)) : path
  return plain.replace(/^.*\/Containers\/Data\/Application\/[^/]+/, () => downloadsFolder.replace(/\/Documents$/, ''))
}

/** The library takes encoded addresses; a picker's "content:" address stays as it is. */
export const addressOf = (path: string) =>
  path.startsWith('content:') ? path : `file://${locate(path).split('/').map(encodeURIComponent).join('/')}`

export const fileAt = (path: string) => new File(addressOf(path))

/** A file at the given path, in a folder that exists. */
export function placeFor(path: string) {
  const file = fileAt(path)
  file.parentDirectory.create({ intermediates: true, idempotent: true })
  return file
}

let temporaryFiles = 0

export function temporaryFile() {
  temporaryFiles += 1
  return placeFor(`${pathOf(Paths.cache)}/transfers/${Date.now()}-${temporaryFiles}`)
}

/** Android finds no type in a name with a blank, an umlaut or a comma. */
export const typeOf = (path: string) => new File(Paths.cache, `file${/\.\w+$/.exec(path)?.[0] ?? ''}`).type

export const files: FileSystem = {
  cacheFolder: pathOf(Paths.cache),
  downloadsFolder,
  locate,
  addressForView: async (path) => addressOf(path),
  exists: async (path) => Paths.info(addressOf(path)).exists,
  async makeFolder(path) {
    new Directory(addressOf(path)).create({ intermediates: true, idempotent: true })
  },
  copy: (from, to) => fileAt(from).copy(placeFor(to), { overwrite: true }),
  move: (from, to) => fileAt(from).move(placeFor(to), { overwrite: true }),
  async remove(path) {
    const address = addressOf(path)
    const { exists, isDirectory } = Paths.info(address)
    if (exists) (isDirectory ? new Directory(address) : new File(address)).delete()
  },
  totalSpace: async () => Paths.totalDiskSpace,
  freeSpace: async () => Paths.availableDiskSpace,
  async open(path) {
    const file = fileAt(path)
    const options = { mimeType: typeOf(path) }
    if (!(await file.canPreview(options))) return false
    await file.preview(options)
    return true
  },
}
