import type { PickedFile, Pickers } from './contract'
import { photoOf } from './photoOf'

export * from './contract'

/** What the user picks next, one list for each time that a picker opens. A failure is thrown. */
export const nextPicks: (readonly PickedFile[] | Error)[] = []
/** What the device's cameras have written and nobody has fetched. As Android ends the app under them, it loses the result. */
export const cameraFiles: (PickedFile & { lastModified: number })[] = []
export const savedCopies: string[] = []
export const releasedFiles: string[] = []

async function pick() {
  const picked = nextPicks.shift() ?? []
  if (picked instanceof Error) throw picked
  return picked
}

export const pickers: Pickers = {
  pickFiles: pick,
  pickPhoto: pick,
  async findLostPhoto(openedAt) {
    const photo = photoOf(openedAt, cameraFiles)
    return photo ? [photo] : []
  },
  saveCopy: async (path) => Boolean(savedCopies.push(path)),
  release: async (path) => void releasedFiles.push(path),
}
