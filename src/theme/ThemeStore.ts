import { track } from '@/analytics'
import { AppConfig, type AppTheme } from '@/config'
import type { ScreenOrientation } from '@/platform/orientation'
import { observeFields } from '@/state'

import { getUtilityStyleSheet } from './utilitySheet'

/** A theme is its two colours; what else is left out comes from the default theme. */
export type NewTheme = Pick<AppTheme, 'background' | 'brand'> & Partial<AppTheme>

/** The colours of the site in use, and how the device is held. */
export class ThemeStore {
  theme: AppTheme = AppConfig.DEFAULT_THEME
  orientation: ScreenOrientation = 'portrait'

  constructor() {
    observeFields(this)
  }

  get sheet() {
    return getUtilityStyleSheet(this.theme)
  }

  setOrientation(orientation: ScreenOrientation) {
    this.orientation = orientation
  }

  // Handed out on their own, so they always belong to their store.
  setTheme = (theme: NewTheme) => {
    if (!theme.background || !theme.brand) throw new Error('Tried to apply an incomplete theme.')
    this.theme = { ...AppConfig.DEFAULT_THEME, ...theme }
  }

  setDefaultTheme = () => {
    track('Theme Applied', { themingApplied: 'default' })
    this.setTheme(AppConfig.DEFAULT_THEME)
  }
}
