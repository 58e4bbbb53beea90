import { formatHex, modeOklch, modeRgb, type Oklch, useMode as addMode } from 'culori/fn'

export type Step = 50 | 100 | 200 | 300 | 400 | 500 | 600 | 700 | 800 | 900
/** Upper-case "#RRGGBB" texts, from the lightest (50) to the darkest (900). */
export type Palette = Readonly<Record<Step, string>>

export const makePalette = (colorAt: (step: Step) => string): Palette => ({
  50: colorAt(50),
  100: colorAt(100),
  200: colorAt(200),
  300: colorAt(300),
  400: colorAt(400),
  500: colorAt(500),
  600: colorAt(600),
  700: colorAt(700),
  800: colorAt(800),
  900: colorAt(900),
})

addMode(modeRgb)
const toOklch = addMode(modeOklch)

const LIGHTNESS = {
  50: { brand: 0.975, accent: 0.85, grayscale: 0.975 },
  100: { brand: 0.94, accent: 0.79, grayscale: 0.9 },
  200: { brand: 0.9, accent: 0.72, grayscale: 0.81 },
  300: { brand: 0.82, accent: 0.62, grayscale: 0.72 },
  400: { brand: 0.74, accent: 0.52, grayscale: 0.63 },
  500: { brand: 0.66, accent: 0.42, grayscale: 0.54 },
  600: { brand: 0.58, accent: 0.33, grayscale: 0.45 },
  700: { brand: 0.5, accent: 0.24, grayscale: 0.36 },
  800: { brand: 0.42, accent: 0.18, grayscale: 0.27 },
  900: { brand: 0.34, accent: 0.12, grayscale: 0.18 },
}
type Ladder = keyof (typeof LIGHTNESS)[Step]

const readColor = (color: string) => {
  const source = toOklch(color)
  if (!source) throw new Error(`Not a colour: ${color}`)
  return source
}

/** `formatHex` clips what sRGB can't show, channel by channel. */
const oklchPalette = (ladder: Ladder, hue = 0, chromaAt: (l: number) => number): Palette =>
  makePalette((step) => {
    const l = LIGHTNESS[step][ladder]
    return formatHex({ mode: 'oklch', l, c: chromaAt(l), h: hue }).toUpperCase()
  })

/** Chroma on the straight lines from the source colour to the ends of its palette, where the caps hold. */
const getBrandColorSaturation = (source: Oklch, ladder: Ladder, lightCap: number, darkCap: number) => (l: number) => {
  const [endLightness, cap] = l > source.l ? [LIGHTNESS[50][ladder], lightCap] : [LIGHTNESS[900][ladder], darkCap]
  const endChroma = Math.min(source.c, cap)
  if (endLightness === source.l) return endChroma
  return source.c + ((endChroma - source.c) * (l - source.l)) / (endLightness - source.l)
}

const getGrayscaleColorSaturation = (l: number) => 0.004 + 0.016 * (1 - (l - 0.18) / 0.795)

/** From this chroma on, people see a colour. */
const LEAST_COLOR = 0.03

export const getBrandPalette = (color: string) => {
  const source = readColor(color)
  const palette = oklchPalette('brand', source.h, getBrandColorSaturation(source, 'brand', source.c, source.c))
  if (source.c >= LEAST_COLOR) return palette
  // What is chosen would be gray, and so look as if it were disabled.
  const white = palette[50]
  return { ...palette, 300: white, 400: white, 500: white }
}

export const getAccentPalette = (color: string) => {
  const source = readColor(color)
  return oklchPalette('accent', source.h, getBrandColorSaturation(source, 'accent', 0.04, 0.1))
}

export const getGrayscalePalette = (color: string) => {
  const { h: hue } = readColor(color)
  return oklchPalette('grayscale', hue, hue ? getGrayscaleColorSaturation : () => 0)
}

/** For what means the same in every theme: full colour in the middle, paler towards both ends. */
export const getStatusPalette = (color: string) => {
  const source = readColor(color)
  return oklchPalette('brand', source.h, getBrandColorSaturation(source, 'brand', 0.02, 0.09))
}
