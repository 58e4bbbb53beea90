const REGIONAL_A = 0x1f1e6

/** The two letters as the signs that phones draw as one flag. */
export const flagOf = (country: string) =>
  String.fromCodePoint(...Array.from(country, (letter) => REGIONAL_A + letter.charCodeAt(0) - 'A'.charCodeAt(0)))
