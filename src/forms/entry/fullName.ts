interface Person {
  firstName?: string | null | undefined
  lastName?: string | null | undefined
}

/** Empty for somebody without a name, and for nobody. */
export const fullName = (person: Person | null | undefined) =>
  `${person?.firstName ?? ''} ${person?.lastName ?? ''}`.trim()
