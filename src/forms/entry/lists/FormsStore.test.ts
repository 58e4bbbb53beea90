/*
 * Checks against the demonstration site that what FormsStore keeps while online still narrows the
 * choice of forms once the connection is gone.
 */
import { loseConnection, regainConnection } from '@/platform/network/double'
import { startOffline, until } from '@/offline/startForTests'

import { signInToDemonstrationSite, startDemonstrationSite } from '../../../../tests/demonstrationSite'
import { FormsStore } from './FormsStore'
import { offeredGroups } from './offeredGroups'

const [WELLNESS, INJURY] = [101, 104]

test('for several athletes, the same forms are offered without a connection as with one', async () => {
  jest.spyOn(console, 'log').mockImplementation()
  const site = await startDemonstrationSite()
  const login = await signInToDemonstrationSite('martin.osei')
  const { forms: copies, offline, stop, storage } = startOffline(login)
  const user = { user: login.user, isAdmin: false, isCoach: true, isAthlete: false }
  const forms = new FormsStore({ auth: { isAuthed: true }, storage, user })
  const end = forms.start()
  await copies.saveAllOfflineFormData([{ id: WELLNESS }, { id: INJURY }])
  // The list has to arrive before the connection goes: the ids of single-entry forms are kept by a
  // reaction to it.
  await until(() => forms.eventForms)
  loseConnection()
  await until(() => offline.isOfflineMode)

  const offered = (isGroupEntry: boolean) =>
    offeredGroups(copies.offlineEventForms, { search: '', isGroupEntry, kioskFormIds: null }).flatMap((group) =>
      group.forms.map(({ id }) => id),
    )
  // Only the second call filters by groupEntryEnabled, which leaves out 104 and keeps 101.
  expect([offered(false), offered(true)]).toEqual([[INJURY, WELLNESS], [WELLNESS]])

  end()
  stop()
  regainConnection()
  await site.close()
})
