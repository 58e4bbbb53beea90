import type { Group } from './data/groups.ts'

/** The groups of a site, each of which may stand inside another. */
export class GroupTree {
  readonly all: readonly Group[]

  constructor(groups: readonly Group[]) {
    this.all = groups
  }

  find(id: number): Group | undefined {
    return this.all.find((group) => group.id === id)
  }

  /** The groups directly inside one, or those at the top. */
  inside(id?: number): Group[] {
    return this.all.filter((group) => group.parentId === id)
  }

  /** From the top down to the group that holds this one. */
  parents({ parentId }: Group): Group[] {
    const parent = parentId === undefined ? undefined : this.find(parentId)
    return parent ? [...this.parents(parent), parent] : []
  }

  /** The athletes of a group and of all groups inside it, each once. */
  athleteIds(group: Group): number[] {
    const inside = this.inside(group.id).flatMap((subgroup) => this.athleteIds(subgroup))
    return [...new Set([...group.athleteIds, ...inside])]
  }
}
