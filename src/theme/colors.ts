import type { Step } from './palettes'
import type { ApplyStyle, PaletteName } from './utilitySheet'

type ColorClass = `${'text' | 'bg'}-${`${PaletteName}-${Step}` | 'black' | 'white'}`

/** A class that names a palette and a step always has a colour; other texts are looked up as well. */
export interface GetColor {
  (className: ColorClass): string
  (className: string): string | undefined
}

const colorProperty = (className: string) => {
  if (className.startsWith('text-')) return 'color'
  return className.startsWith('bg-') ? 'backgroundColor' : undefined
}

export const getColorFromTheme = (applyStyle: ApplyStyle): GetColor => {
  function getColor(className: ColorClass): string
  function getColor(className: string): string | undefined
  function getColor(className: string) {
    const property = colorProperty(className)
    const color = property && applyStyle(className)[property]
    if (typeof color === 'string') return color
    console.error(`No color found for ${className}`)
    return undefined
  }
  return getColor
}
