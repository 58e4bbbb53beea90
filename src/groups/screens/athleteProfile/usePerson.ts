/*
 * Loads one person's record when the component mounts and renews it through `useFresh`. Both go
 * through `find`, which picks the source anew each time, so a connection lost or regained in
 * between is taken into account.
 */
import { useEffect, useEffectEvent, useState } from 'react'

import { appFailure, IPersonService, type UserRecord } from '@/api'
import { askServer, useFresh, useOffline, useOfflineForms } from '@/offline'
import { Fetched } from '@/state'

/** Somebody's whole record; without a connection the one that came with the current group. */
export function usePerson(userId: number) {
  const copies = useOfflineForms()
  const offline = useOffline()
  // Made once by the initializer, so the value and the failure outlast a render.
  const [person] = useState(() => new Fetched<UserRecord>('[PROFILE]'))

  const find = async (): Promise<UserRecord> => {
    if (offline.isOfflineMode) {
      const athlete = copies.getAthleteFromOfflineGroup(userId)
      if (athlete) return athlete
      throw appFailure('NetworkException', { message: 'The device has no copy of this person' })
    }
    const answer = await askServer(offline, IPersonService.getById(userId))
    if (answer) return answer
    // An empty answer is thrown as an error, so that `find` resolves only with a record.
    throw new Error('The server knows nobody with this id')
  }

  const load = () => person.fetch(find)
  // Reads the latest `load` without being a dependency, which lets the effect below run just once
  // per mount.
  const loadFirst = useEffectEvent(load)
  useEffect(() => void loadFirst(), [])
  useFresh(() => void person.renew(find))
  return { failure: person.failure, person: person.value, tryAgain: () => void load() }
}
