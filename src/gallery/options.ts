/**
 * Builds option lists in which each string is both value and label.
 */
export const toOptions = (values: readonly string[]) => values.map((value) => ({ value, label: value }))

export const WEATHER = toOptions(['Perfect', 'Good', 'Average', 'Poor - Wind', 'Poor - Rain', 'Poor - Temperature'])
