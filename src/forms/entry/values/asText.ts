/** A single value as an input edits it. No value is the empty text, and so is what is no single value. */
export const asText = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' || typeof value === 'boolean' ? String(value) : ''
