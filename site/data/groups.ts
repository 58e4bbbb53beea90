/**
 * Gives two sites their groups as flat lists, in which parentId makes the tree. Each call returns
 * new objects, so changing one result leaves the next untouched.
 */
export interface Group {
  id: number
  name: string
  /** Absent for a group at the top. */
  parentId?: number
  /** Those of the group itself, without its subgroups. */
  athleteIds: number[]
}

/**
 * Nesting goes three deep: 504 is under 503, which is under 501. An athlete may be in several
 * groups, as 12 is in 502 and 508.
 */
export const northsideGroups = (): Group[] => [
  { id: 501, name: 'Swimming', athleteIds: [] },
  { id: 502, name: 'Sprint Squad', parentId: 501, athleteIds: [11, 12, 13, 14, 15, 16, 25] },
  { id: 503, name: 'Distance Squad', parentId: 501, athleteIds: [17, 18, 19, 20, 21] },
  { id: 504, name: 'Open Water', parentId: 503, athleteIds: [26, 27] },
  { id: 505, name: 'Athletics', athleteIds: [22] },
  { id: 506, name: 'Middle Distance', parentId: 505, athleteIds: [23, 24, 28, 29, 30] },
  { id: 507, name: 'Throws', parentId: 505, athleteIds: [31, 32, 33, 34] },
  { id: 508, name: 'Rehabilitation', athleteIds: [12, 18, 31] },
  { id: 509, name: 'Camp 2019', athleteIds: [] },
]

/**
 * The ids start at 501 again, so a group id means something only within its own list.
 */
export const southsideGroups = (): Group[] => [
  { id: 501, name: 'Rowing', athleteIds: [] },
  { id: 502, name: 'Sculls', parentId: 501, athleteIds: [11, 12, 13] },
]
