/** `Array.isArray`, which would forget what a read-only list holds. */
export const isList = (value: unknown): value is readonly unknown[] => Array.isArray(value)
