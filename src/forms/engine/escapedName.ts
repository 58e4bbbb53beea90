/** Values on the screen are found by path, so characters that a path gives a meaning are replaced in field names. */
const MARKERS: Readonly<Record<string, string>> = {
  '.': '|!dot!|',
  '[': '|!left!|',
  ']': '|!right!|',
  '(': '|!lbrack!|',
  ')': '|!rbrack!|',
  '{': '|!lcurl!|',
  '}': '|!rcurl!|',
}
const CHARACTERS = Object.fromEntries(Object.entries(MARKERS).map(([character, marker]) => [marker, character]))

/** The key of a field in `FormValues`. Large forms ask for hundreds of them at each change. */
export function escapedName(name: string) {
  return name.replaceAll(/[.[\](){}]/g, (character) => MARKERS[character] ?? character)
}

export function unescapedName(key: string) {
  return key.replaceAll(/\|![a-z]+!\|/g, (marker) => CHARACTERS[marker] ?? marker)
}
