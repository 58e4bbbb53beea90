/** A base for classes whose objects hold the members of a record, beside what the class itself adds. */
export function recordOf<Members extends object>() {
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion, typescript/no-extraneous-class -- the assignment gives the members
  return class {
    constructor(members: Members) {
      Object.assign(this, members)
    }
  } as new (members: Members) => Members
}
