/*
 * Hands the current theme, and the functions that turn class names into styles, down through a
 * React context. ThemeProvider keeps a store, tells it how the device is held, and picks the wide
 * or the narrow sheet by the window's width. What it passes on is rebuilt only when a part of it
 * changes, because a new object would redraw whoever calls useTheme.
 */
import { observer } from 'mobx-react-lite'
import { createContext, type PropsWithChildren, useContext, useEffect, useMemo, useState } from 'react'
import { useWindowDimensions } from 'react-native'

import { orientation as device } from '@/platform/orientation'

import { getColorFromTheme } from './colors'
import { fetchThemeFromKelvora } from './siteTheme'
import { ThemeStore } from './ThemeStore'
import { type ApplyStyle, getThemeSize, isDefaultTheme, WIDE_WINDOW } from './utilitySheet'

type ThemeState = Pick<ThemeStore, 'theme' | 'orientation' | 'setTheme' | 'setDefaultTheme'>

const stylesOf = (applyStyle: ApplyStyle) => ({ applyStyle, getColor: getColorFromTheme(applyStyle) })

const accessTo = (state: ThemeState, styles: ReturnType<typeof stylesOf>) => ({
  ...state,
  ...styles,
  fetchThemeFromKelvora,
  getSize: getThemeSize,
  isDefaultTheme: isDefaultTheme(state.theme),
})

/**
 * Serves components drawn outside a provider: they get the default theme in portrait with the
 * narrow sheet, and setters that do nothing.
 */
const inert = new ThemeStore()
const ThemeContext = createContext(
  accessTo(
    { theme: inert.theme, orientation: inert.orientation, setTheme: () => {}, setDefaultTheme: () => {} },
    stylesOf(inert.sheet.narrow),
  ),
)

/** The theme with everything that turns class names into styles. Whoever uses it is drawn again when one of them changes. */
export const useTheme = () => useContext(ThemeContext)

/**
 * The observer redraws the provider when store fields read here change; without it, setTheme would
 * change the store but not the screen.
 */
export const ThemeProvider = observer(({ children }: PropsWithChildren) => {
  const [store] = useState(() => new ThemeStore())
  useEffect(() => device.onChange((orientation) => store.setOrientation(orientation)), [store])

  const isWide = useWindowDimensions().width >= WIDE_WINDOW
  const applyStyle = isWide ? store.sheet.wide : store.sheet.narrow
  // Kept apart from the access below, so that turning the device renews the access but leaves
  // getColor the same function while the sheet stays.
  const styles = useMemo(() => stylesOf(applyStyle), [applyStyle])
  const { theme, orientation, setTheme, setDefaultTheme } = store
  const access = useMemo(
    () => accessTo({ theme, orientation, setTheme, setDefaultTheme }, styles),
    [theme, orientation, setTheme, setDefaultTheme, styles],
  )

  return <ThemeContext value={access}>{children}</ThemeContext>
})
