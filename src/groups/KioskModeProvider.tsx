import { makeAutoObservable, observableRef, reaction } from 'mobx'
import { createContext, type PropsWithChildren, useContext, useEffect, useState } from 'react'

import { handleAthleteMigrationLogin, type KioskMigrationPayload, useAuth } from '@/session'

type Auth = ReturnType<typeof useAuth>

/**
 * A device that a whole team shares. Still to be built: kiosk mode is off, and the settings that the former apps hand
 * over are dropped. Their users are signed in all the same.
 */
export class KioskModeStore {
  /** What the former kiosk app handed over, until it is applied. */
  migrationData: KioskMigrationPayload | null = null
  private readonly auth: Auth

  constructor(auth: Auth) {
    this.auth = auth
    makeAutoObservable<this, 'auth'>(this, { auth: false, migrationData: observableRef }, { autoBind: true })
  }

  setMigrationData(payload: KioskMigrationPayload | null) {
    this.migrationData = payload
  }

  /** Ends the hand-over of the former kiosk app. Its settings are for kiosk mode to apply. */
  async handleKioskMigration() {
    this.setMigrationData(null)
  }

  /** Signs in as the user of the former mobile app. */
  handleAthleteMigrationLogin(cipher: string, iv: string, pin: string) {
    return handleAthleteMigrationLogin(this.auth, { cipher, iv }, pin)
  }

  /** Gets the former mobile app's settings, which nothing applies yet. */
  async handleAthleteMigration(_cipher: string, _iv: string, _pin: string) {}
}

const KioskModeContext = createContext<KioskModeStore | null>(null)

export function useKioskMode() {
  const auth = useAuth()
  const [inert] = useState(() => new KioskModeStore(auth))
  return useContext(KioskModeContext) ?? inert
}

export const KioskModeProvider = ({ children }: PropsWithChildren) => {
  const auth = useAuth()
  const [store] = useState(() => new KioskModeStore(auth))
  useEffect(
    () =>
      reaction(
        () => auth.loginActions,
        // What was handed over to somebody who has given up or signed out isn't for the next user.
        (loginActions) => loginActions ?? store.setMigrationData(null),
      ),
    [auth, store],
  )
  return <KioskModeContext value={store}>{children}</KioskModeContext>
}
