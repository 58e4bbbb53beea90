import { setRequestConfig } from '@/api'
import { IS_DEV_MODE } from '@/config'
import type * as Gallery from '@/gallery'
import { withUpdates } from '@/platform/updates'

import { App } from './App'

/** Starts the gallery of components in place of the app. Only in this file the bundler knows it, and leaves the gallery out. */
const SHOW_COMPONENT_GALLERY = process.env.EXPO_PUBLIC_COMPONENT_GALLERY === 'true'

const chooseRoot = () => {
  if (SHOW_COMPONENT_GALLERY) {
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
