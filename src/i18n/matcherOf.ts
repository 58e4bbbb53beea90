/** Letters that Unicode doesn't take apart into one and its accent, and what people type for them. */
const TYPED: Readonly<Record<string, string>> = {
  ß: 'ss',
  æ: 'ae',
  ð: 'd',
  ø: 'o',
  đ: 'd',
  ı: 'i',
  ł: 'l',
  œ: 'oe',
  // Phones write an apostrophe like this.
  '’': "'",
}

const NOT_PLAIN = /[\u0080-\uFFFF]/

/** Phones take long to look for accents, and most texts have none. */
const plain = (text: string) =>
  NOT_PLAIN.test(text)
    ? text
        // Also makes the wide letters and digits of Japanese keyboards plain ones.
        .normalize('NFKD')
        .toLowerCase()
        .replaceAll(/[\u0300-\u036F]/g, '')
        .replaceAll(/[ßæðøđıłœ’]/g, (letter) => TYPED[letter] ?? letter)
    : text.toLowerCase()

const EAST_ASIAN = /[\u1100-\u11FF\u3041-\u9FFF]/

/** Japanese, Chinese and Korean people write a name in one piece, "佐々木美咲", whichever of its parts a list has first. */
const holdsJoined = (text: string, word: string) => {
  const parts = text.split(' ')
  return parts.some((one) => parts.some((other) => `${one}${other}`.includes(word)))
}

/**
 * What a search finds, in every list: texts that hold all of its words, in any order. Letter case and accents don't count,
 * nor do the blanks that keyboards add. Several texts of one thing are searched as one.
 */
export function matcherOf(search: string) {
  const words = plain(search).split(/\s+/).filter(Boolean)
  return (...texts: readonly (string | undefined)[]) => {
    const text = words.length > 0 ? plain(texts.join(' ')) : ''
    return words.every((word) => text.includes(word) || (EAST_ASIAN.test(word) && holdsJoined(text, word)))
  }
}
