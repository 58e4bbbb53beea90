import type { Field } from '@/forms/engine'

/** In megabytes, of a million bytes each. */
const FILE_SIZE_UPPER_LIMIT = 1200
const MEGABYTE = 1_000_000

/** How many files a field takes, and how large each may be, in megabytes. A field can have no limit to their number. */
export function fileLimits({ formItemType, properties }: Pick<Field, 'formItemType' | 'properties'>) {
  const count = formItemType === 'Documents' ? Number.parseInt(properties['max-files-count'] ?? '', 10) : 1
  const size = Number.parseInt(properties['max-files-size'] ?? '', 10) || FILE_SIZE_UPPER_LIMIT
  return { count: Number.isNaN(count) ? Infinity : count, size: Math.min(size, FILE_SIZE_UPPER_LIMIT) }
}

export const isTooLarge = (bytes: number, megabytes: number) => bytes > megabytes * MEGABYTE
