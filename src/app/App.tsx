import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons'
import { useEffect, useState } from 'react'

import { closeFlags, startLogging } from '@/analytics'
import { kelvoraAPI } from '@/api'
import { ArrivalCover, keepFocusSomewhere } from '@/components'
import { installLocaleSupport } from '@/i18n'
import { device } from '@/platform/device'
import { lifecycle } from '@/platform/lifecycle'
import { notifications } from '@/platform/notifications'
import { orientation } from '@/platform/orientation'
import { removeLeftoverCredentials } from '@/session'
import { isFirstStart } from '@/storage'

import { Holders } from './holders'
import { KelvoraNav } from './KelvoraNav'

const prepare = () => {
  orientation.lockPortrait()
  kelvoraAPI.setAppId(device.bundleId)
  installLocaleSupport()
  keepFocusSomewhere()
  if (isFirstStart()) void removeLeftoverCredentials()
  // Else a browser would fetch them with the first icon, when the connection may be gone.
  void MaterialCommunityIcons.loadFont()
}

export const App = () => {
  // Before the first holder is made, so that each can already send requests and format numbers.
  useState(prepare)

  useEffect(() => {
    startLogging()
    const stop = lifecycle.onStateChange((state) => {
      if (state === 'active') void notifications.setBadgeCount(0)
    })
    return () => {
      stop()
      closeFlags()
    }
  }, [])

  return (
    <Holders>
      <KelvoraNav />
      <ArrivalCover />
    </Holders>
  )
}
