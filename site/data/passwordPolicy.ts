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
