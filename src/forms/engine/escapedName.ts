/** Values on the screen are found by path, so characters that a path gives a meaning are replaced in field names. */
const MARKERS = [
  ['.', '|!dot!|'],
  ['[', '|!left!|'],
  [']', '|!right!|'],
  ['(', '|!lbrack!|'],
  [')', '|!rbrack!|'],
  ['{', '|!lcurl!|'],
  ['}', '|!rcurl!|'],
] as const

/** The key of a field in `FormValues`. */
export function escapedName(name: string) {
  return MARKERS.reduce((key, [character, marker]) => key.replaceAll(character, marker), name)
}

export function unescapedName(key: string) {
  return MARKERS.reduce((name, [character, marker]) => name.replaceAll(marker, character), key)
}
