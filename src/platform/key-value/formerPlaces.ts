/** Gives the texts of the store with a name, by their keys, and nothing where there is none. */
type FormerPlace = (name: string) => Readonly<Record<string, string>> | undefined

/**
 * Where phones keep the stores of the version that this one replaces, a line for each place. What is found there is read
 * when this version makes its own store of that name, and stays there. README.md asks the question that fills this list.
 */
export const formerPlaces: FormerPlace[] = []

export function readFormerStore(name: string) {
  for (const read of formerPlaces) {
    const texts = read(name)
    if (texts) return texts
  }
  return {}
}
