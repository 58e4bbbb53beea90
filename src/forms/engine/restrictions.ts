type Text = string | null | undefined

/** Whether a field's setting lets the user enter it. */
export function fieldCanBeEntered(restriction: Text, isCoach: boolean, isAthlete: boolean) {
  if (restriction === 'Coaches Only') return isCoach
  if (restriction === 'Athlete Only') return isAthlete
  return restriction !== 'Nobody'
}

/** A policy keeps what it is set on from everyone who doesn't have it. */
export function entryHasRestrictedPolicy(
  fieldPolicy: Text,
  sectionPolicy: Text,
  userPolicies: readonly number[] | null | undefined,
) {
  return [fieldPolicy, sectionPolicy].some((policy) => Boolean(policy) && !userPolicies?.includes(Number(policy)))
}
