/** What phones and word processors put in the place of the signs that people type. */
const PLAIN_SIGNS: readonly (readonly [others: RegExp, plain: string])[] = [
  [/[−–—‐‑]/g, '-'],
  [/×/g, '*'],
  [/÷/g, '/'],
  [/[“”„‟«»]/g, '"'],
  [/[‘’‚‛]/g, "'"],
  [/[\u00A0\u202F]/g, ' '],
]

/** The text keeps its length. */
export const inPlainSigns = (text: string) =>
  PLAIN_SIGNS.reduce((written, [others, plain]) => written.replace(others, plain), text)
