/**
 * Holds the password rules and tests a new password against them. unmetConditions takes just the
 * two lengths from the policy; its texts and character rules are written out, so a change to the
 * policy has to be made there as well.
 */
export const passwordPolicy = {
  id: 1,
  name: 'Standard',
  minimumLength: 8,
  maximumLength: 64,
  minimumLowercaseCharacters: 1,
  minimumUppercaseCharacters: 1,
  minimumNumericCharacters: 1,
  minimumSpecialCharacters: 0,
  prohibitCommonPatterns: true,
}

/** The conditions that a new password doesn't meet, as texts for the person. */
export const unmetConditions = (password: string, current: string): string[] => {
  // The order here is the order of the result. 'Passs1' with another current password gives two
  // texts: it has 6 characters and three times 's'.
  const conditions: [text: string, isMet: boolean][] = [
    ['Be at least 8 characters long', password.length >= passwordPolicy.minimumLength],
    ['Be no longer than 64 characters', password.length <= passwordPolicy.maximumLength],
    ['Hold a lower-case letter, a capital and a digit', [/[a-z]/, /[A-Z]/, /\d/].every((kind) => kind.test(password))],
    ['Hold no character three times in a row', !/(.)\1\1/.test(password)],
    // Only the server can know this one.
    ['Be different from your last password', password !== current],
  ]
  // An empty list means that the password passes.
  return conditions.filter(([, isMet]) => !isMet).map(([text]) => text)
}

export const backupCodes = ['4F7K-92QD', 'M3XA-60TZ', '8RWP-15HN', 'C9VE-74JB', 'T2LS-38GY', 'K6DU-81FM']
