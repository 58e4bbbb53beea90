import type { PickedFile, Pickers } from './contract'

export * from './contract'

/** What the user picks next, one list for each time that a picker opens. A failure is thrown. */
export const nextPicks: (readonly PickedFile[] | Error)[] = []
/** What was picked as the system ended the app. */
export const lostPicks: PickedFile[] = []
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
  takeLost: async () => lostPicks.splice(0),
  saveCopy: async (path) => Boolean(savedCopies.push(path)),
  release: async (path) => void releasedFiles.push(path),
}
