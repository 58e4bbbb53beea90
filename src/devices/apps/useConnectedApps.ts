import { useState } from 'react'

import { useForms } from '@/forms/entry'
import type { ConnectedVendor } from '@/navigation'
import { useOffline } from '@/offline'
import { useUser } from '@/session'

import { ConnectedApp } from './ConnectedApp'

/** The user's connection with a vendor's app, for one screen. It is known once the screen has had it read. */
export function useConnectedApps(vendor: ConnectedVendor) {
  const [forms, offline, user] = [useForms(), useOffline(), useUser()]
  const [app] = useState(() => new ConnectedApp(vendor, { forms, offline, user }))
  return app
}
