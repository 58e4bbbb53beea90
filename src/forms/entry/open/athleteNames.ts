import type { FormViewModel } from '@/forms/engine'
import { fullName } from '@/groups'

/** Of those whom the entry is about, as far as they are known. */
export const athleteNames = ({ multipleUsersDetails, params, userDetails }: FormViewModel) =>
  (params.isGroupEntry ? multipleUsersDetails : [userDetails]).map(fullName).filter(Boolean)
