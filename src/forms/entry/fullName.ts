import type { FormViewModel } from '@/forms/engine'

interface Person {
  firstName?: string | null | undefined
  lastName?: string | null | undefined
}

/** Empty for somebody without a name, and for nobody. */
export const fullName = (person: Person | null | undefined) =>
  `${person?.firstName ?? ''} ${person?.lastName ?? ''}`.trim()

/** Of those whom the entry is about, as far as they are known. */
export const athleteNames = ({ multipleUsersDetails, params, userDetails }: FormViewModel) =>
  (params.isGroupEntry ? multipleUsersDetails : [userDetails]).map(fullName).filter(Boolean)
