/*
 * Reads and saves profiles, which are entries on a shelf of their own; saving shares saveEntry
 * with events.
 */
import { PROFILE } from '../data/formBuilder.ts'
import { selectEntries } from '../selectEntries.ts'
import type { Operations } from './call.ts'
import { saveEntry } from './events.ts'

export const profileOperations: Operations = {
  'profile/findAll': ({ organisation, args, person }) => {
    const userIds = [organisation.person(args.number('userId'), person).user.id]
    return { profiles: selectEntries(organisation.profiles, { userIds }) }
  },

  'profile/find': ({ organisation, args, person }) => {
    const profile = organisation.profiles.get(args.number('dataId'))
    // The owner is looked up so that the access check runs before the profile leaves. An unknown
    // id skips it and gives null.
    if (profile) organisation.person(Number(profile.userId), person)
    return profile ?? null
  },

  'profile/save': (call) => saveEntry(call, PROFILE, call.organisation.profiles, call.args.record('formData')),
}
