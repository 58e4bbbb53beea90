import * as Updates from 'expo-updates'
import { createElement, useEffect } from 'react'

import { lifecycle } from '../lifecycle'

import type { WithUpdates } from './contract'

export * from './contract'

async function fetchUpdate() {
  try {
    const { isAvailable } = await Updates.checkForUpdateAsync()
    if (isAvailable) await Updates.fetchUpdateAsync()
  } catch {
    // Most often there is no connection. The next return to the app tries again.
  }
}

/** The system looks for updates at each start; an app that stays open for weeks looks when it comes back, too. */
export const withUpdates: WithUpdates = (root) =>
  function UpdatedRoot() {
    useEffect(() => {
      if (!Updates.isEnabled) return undefined
      return lifecycle.onStateChange((state) => {
        if (state === 'active') void fetchUpdate()
      })
    }, [])
    return createElement(root)
  }
