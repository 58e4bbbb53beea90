import Constants from 'expo-constants'

import { openStore } from '../key-value'

import type { DeviceFacts } from './contract'
import { LocaleFacts } from './localeFacts'

export * from './contract'

const { expoConfig } = Constants

/** The shorter side, in points, from which Android speaks of a tablet. */
const TABLET_SIDE = 600

/**
 * How large the user wants texts. "/?text=200" starts the app with texts of twice the size, which a phone's browser shows,
 * or one that plays a phone.
 */
const readFontScale = () => {
  const percent = Number(new URLSearchParams(location.search).get('text') ?? 100)
  document.documentElement.style.setProperty('text-size-adjust', `${percent}%`)
  return percent / 100
}

class Browser extends LocaleFacts implements DeviceFacts {
  readonly platform = 'web'
  readonly apiLevel = 0
  readonly bundleId = expoConfig?.android?.package ?? 'com.example.qpx'
  readonly appName = expoConfig?.name ?? ''
  readonly version = expoConfig?.version ?? ''
  readonly buildNumber = '1'
  readonly deviceName = 'Browser'
  readonly fontScale = readFontScale()

  /** The library would work out how each of them writes numbers, too, which takes a while at the start. */
  override get locales() {
    return [...navigator.languages]
  }

  get isTablet() {
    return Math.min(window.innerWidth, window.innerHeight) >= TABLET_SIDE
  }

  async isRooted() {
    return false
  }

  /** Nobody removes a page. */
  async installedAt() {
    return 0
  }

  async uniqueId() {
    const store = openStore('device')
    const id = store.get('id') ?? crypto.randomUUID()
    store.set('id', id)
    return id
  }
}

export const device: DeviceFacts = new Browser()
