/**
 * Which of two dotted versions is the newer one: 1 the first, -1 the second, 0 neither.
 * False when one is unknown; compared with a number it counts as 0, so an unknown version passes "at least" checks.
 */
export function compareVersion(a: unknown, b: unknown): -1 | 0 | 1 | false {
  if (typeof a !== 'string' || typeof b !== 'string') return false
  const left = a.split('.')
  const right = b.split('.')
  const parts = Math.min(left.length, right.length)
  for (let index = 0; index < parts; index++) {
    const difference = Number.parseInt(left[index]!, 10) - Number.parseInt(right[index]!, 10)
    if (difference > 0) return 1
    if (difference < 0) return -1
  }
  if (left.length === right.length) return 0
  return left.length > right.length ? 1 : -1
}
