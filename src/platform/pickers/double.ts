import type { PickedFile, Pickers } from './contract'

export * from './contract'

/** What the user picks next, one list for each time that a picker opens. A failure is thrown. */
export const nextPicks: (readonly PickedFile[] | Error)[] = []
export const releasedFiles: string[] = []

async function pick() {
  const picked = nextPicks.shift() ?? []
  if (picked instanceof Error) throw picked
  return picked
}

export const pickers: Pickers = {
  pickFiles: pick,
  pickPhoto: pick,
  release: async (path) => void releasedFiles.push(path),
}
