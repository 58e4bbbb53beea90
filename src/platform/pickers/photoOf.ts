interface WrittenFile {
  /** In milliseconds. */
  lastModified: number | null
  /** In bytes. */
  size: number
}

/**
 * Finds what was taken with the camera that opened at the given time, among all that cameras have written. Each has an empty
 * file from its beginning, and fills that once there is a photo. So a later one belongs to another use of the camera.
 */
export function photoOf<Written extends WrittenFile>(openedAt: number, files: readonly Written[]) {
  // Some devices tell whole seconds only.
  const begin = Math.floor(openedAt / 1000) * 1000
  const timeOf = ({ lastModified }: WrittenFile) => lastModified ?? 0
  const [first] = files.filter((file) => timeOf(file) >= begin).toSorted((one, other) => timeOf(one) - timeOf(other))
  return first && first.size > 0 ? first : undefined
}
