import { type ImageStyle, type Insets, Platform, type TextStyle } from 'react-native'
// The package's main file would set up a sheet of its own besides, which takes as long as ours.
import { create } from 'twrnc/create'

import { logFailure } from '@/api'
import { AppConfig, type AppTheme } from '@/config'

import {
  getAccentPalette,
  getBrandPalette,
  getGrayscalePalette,
  getStatusPalette,
  makePalette,
  type Palette,
} from './palettes'

/** Windows at least this wide also take the classes with the prefix "md:". */
export const WIDE_WINDOW = 768
const WIDE_PREFIX = 'md:'

const variables = (palette: string) => makePalette((step) => `var(--${palette}-${step})`)
const BASE_PALETTES = {
  brand: variables('brand'),
  accent: variables('accent'),
  grayscale: variables('grayscale'),
  info: variables('info'),
  success: variables('success'),
  warning: variables('warning'),
  danger: variables('danger'),
}

export type PaletteName = keyof typeof BASE_PALETTES
type Palettes = Readonly<Record<PaletteName, Palette>>

/** Parts of a theme that only websites have. Each would get a copy of all colours, which takes most of a sheet's time. */
const UNUSED_PARTS = Object.fromEntries(
  [
    'accentColor',
    'boxShadowColor',
    'caretColor',
    'fill',
    'gradientColorStops',
    'outlineColor',
    'placeholderColor',
    'ringColor',
    'ringOffsetColor',
    'stroke',
    'textDecorationColor',
  ].map((part) => [part, {}]),
)

/** Fits views, texts, pictures and touch areas alike. */
export type UtilityStyle = Readonly<TextStyle & ImageStyle & Insets>
export type ApplyStyle = (classes: string) => UtilityStyle

export interface UtilityStyleSheet {
  palettes: Palettes
  narrow: ApplyStyle
  wide: ApplyStyle
}

const isForAll = (className: string) => !className.startsWith(WIDE_PREFIX)
const withoutPrefix = (className: string) => (isForAll(className) ? className : className.slice(WIDE_PREFIX.length))

const makeSheet = (palettes: Palettes): UtilityStyleSheet => {
  let utilities: ReturnType<typeof create> | undefined
  // Made when first needed: it takes a while, and some sheets only lend their palettes to others.
  const startUtilities = () =>
    create(
      {
        theme: {
          ...UNUSED_PARTS,
          colors: { ...palettes, black: '#000000', white: '#FFFFFF', transparent: 'transparent' },
          // Sizes bring no line height, so that a text keeps the one of its "leading-" class in a wide window.
          fontSize: {
            xs: '12px',
            sm: '14px',
            base: '16px',
            lg: '18px',
            xl: '20px',
            '2xl': '24px',
            '3xl': '30px',
            '4xl': '36px',
          },
          // The runtime reads fractions in brackets everywhere but here.
          extend: { flex: { '[0.125]': '0.125', '[0.33]': '0.33' } },
        },
      },
      Platform.OS,
      // The browser's has none.
      Platform.constants?.reactNativeVersion,
    )

  const styleOf = (classes: string[]) => (utilities ??= startUtilities()).style(classes)

  /** The runtime leaves out what it doesn't know, and a slip would show on the screen only. */
  const refuseUnknown = (classes: string[]) => {
    const unknown = classes.find((name) => name && Object.keys(styleOf([withoutPrefix(name)])).length === 0)
    if (unknown) throw new Error(`There is no style class "${unknown}"`)
  }

  /** A class string is worked out once; from then on it gives the same frozen style. */
  const remembered = (pickClasses: (classes: string[]) => string[]): ApplyStyle => {
    const styles = new Map<string, UtilityStyle>()
    return (classes) => {
      let style = styles.get(classes)
      if (!style) {
        const names = classes.split(' ')
        if (__DEV__) refuseUnknown(names)
        style = Object.freeze({ ...styleOf(pickClasses(names)) }) as UtilityStyle
        styles.set(classes, style)
      }
      return style
    }
  }

  return {
    palettes,
    narrow: remembered((classes) => classes.filter(isForAll)),
    wide: remembered((classes) => [
      ...classes.filter(isForAll),
      ...classes.filter((name) => !isForAll(name)).map(withoutPrefix),
    ]),
  }
}

/** A new sheet in which the variables of each named palette have become that palette's colours. */
const replaceCSSVariablesWithValues = (
  sheet: UtilityStyleSheet,
  palettes: readonly (readonly [PaletteName, Palette])[],
) => makeSheet({ ...sheet.palettes, ...Object.fromEntries(palettes) })

const baseSheet = makeSheet(BASE_PALETTES)

const semanticSheet = replaceCSSVariablesWithValues(baseSheet, [
  ['info', getStatusPalette('#3B82F6')],
  ['success', getStatusPalette('#22C55E')],
  ['warning', getStatusPalette('#F59E0B')],
  ['danger', getStatusPalette('#EF4444')],
])

const { DEFAULT_THEME } = AppConfig

const themedSheet = ({ background, brand }: Pick<AppTheme, 'background' | 'brand'>) =>
  replaceCSSVariablesWithValues(semanticSheet, [
    ['brand', getBrandPalette(brand)],
    ['accent', getAccentPalette(background)],
    ['grayscale', getGrayscalePalette(background)],
  ])

const defaultSheet = themedSheet(DEFAULT_THEME)

export const isDefaultTheme = ({ background, brand }: AppTheme) =>
  background === DEFAULT_THEME.background && brand === DEFAULT_THEME.brand

export const getUtilityStyleSheet = (theme: AppTheme) => {
  if (isDefaultTheme(theme)) return defaultSheet
  try {
    return themedSheet({
      background: theme.background || DEFAULT_THEME.background,
      brand: theme.brand || DEFAULT_THEME.brand,
    })
  } catch (error) {
    logFailure('[THEME]', error)
    return defaultSheet
  }
}

const SIZES: Readonly<Record<string, keyof UtilityStyle>> = {
  'w-': 'width',
  'h-': 'height',
  'p-': 'paddingTop',
  'm-': 'marginTop',
  'pt-': 'paddingTop',
  'pb-': 'paddingBottom',
  'pl-': 'paddingLeft',
  'pr-': 'paddingRight',
  'mt-': 'marginTop',
  'mb-': 'marginBottom',
  'leading-': 'lineHeight',
  'text-': 'fontSize',
  'px-': 'paddingLeft',
  'py-': 'paddingTop',
  'mx-': 'marginLeft',
  'my-': 'marginTop',
}

/** The number behind a size class ("w-5" is 20), the same in every theme; 0 for a class without one. */
export const getThemeSize = (className: string) => {
  const property = SIZES[className.slice(0, className.indexOf('-') + 1)]
  const size = property && defaultSheet.narrow(className)[property]
  return typeof size === 'number' ? size : 0
}
