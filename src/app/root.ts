import { setRequestConfig } from '@/api'
import { IS_DEV_MODE } from '@/config'
import type * as Gallery from '@/gallery'
import { withUpdates } from '@/platform/updates'

import { App } from './App'

const chooseRoot = () => {
  // Written out here, the setting is known to the bundler, which leaves the gallery out of every other build.
  if (process.env.EXPO_PUBLIC_COMPONENT_GALLERY === 'true') {
    const { ThemedGalleryRoot }: typeof Gallery = require('@/gallery')
    return ThemedGalleryRoot
  }
  return IS_DEV_MODE ? App : withUpdates(App)
}

/** Also sets up the API client, so it comes before whatever may send a request. */
export const createRoot = () => {
  // The client writes the session cookie itself, so the platform's cookie store stays out of it.
  setRequestConfig({ includeSessionCookie: true, timeout: 1_200_000, withCredentials: false })
  return chooseRoot()
}
