import { setRequestConfig } from '@/api'
import { IS_DEV_MODE, SHOW_COMPONENT_GALLERY } from '@/config'
import { ThemedGalleryRoot } from '@/gallery'
import { withUpdates } from '@/platform/updates'

import { App } from './App'

// The client writes the session cookie itself, so the platform's cookie store stays out of it.
setRequestConfig({ includeSessionCookie: true, timeout: 1_200_000, withCredentials: false })

const chooseRoot = () => {
  if (SHOW_COMPONENT_GALLERY) return ThemedGalleryRoot
  return IS_DEV_MODE ? App : withUpdates(App)
}

export const Root = chooseRoot()
