/*
 * Pins the exact colours that the palette builders derive from a single colour. A change to the
 * lightness table, the chroma lines or the caps shows up here as a different text.
 */
import { getAccentPalette, getBrandPalette, getGrayscalePalette } from './palettes'

/**
 * Integer-like keys are listed in ascending order, so the text runs from step 50 to step 900
 * however the palette was put together.
 */
const colorsOf = (palette: object) => Object.values(palette).join(' ')

// The expected colours were worked out apart from the app, with the sample code of CSS Color 4.
test.each([
  ['#0A8560', '#AAFFE4 #9FFFD8 #91F6CB #77DBB2 #5CC199 #40A881 #1F8F69 #007753 #005F3D #004928'],
  ['#FFBE00', '#FFEB57 #FFE049 #FFD235 #F9B800 #DE9E00 #C48500 #AA6C00 #915400 #783D00 #602500'],
  // Gray would say that it can't be chosen.
  ['#000000', '#F7F7F7 #EBEBEB #DEDEDE #F7F7F7 #F7F7F7 #F7F7F7 #7A7A7A #636363 #4D4D4D #383838'],
])('a brand palette keeps hue and chroma of %s', (brand, colors) => {
  // Black has no chroma, which is below the 0.03 that counts as a colour, so its steps 300 to 500
  // repeat step 50, #F7F7F7.
  expect(colorsOf(getBrandPalette(brand))).toBe(colors)
})

test.each([
  [
    'black gives grays',
    '#000000',
    '#CECECE #BABABA #A4A4A4 #868686 #696969 #4D4D4D #353535 #1F1F1F #121212 #060606',
    '#F7F7F7 #DEDEDE #C1C1C1 #A4A4A4 #898989 #6F6F6F #555555 #3D3D3D #262626 #121212',
  ],
  [
    'a neutral gray has no tint either',
    '#808080',
    '#CECECE #BABABA #A4A4A4 #868686 #696969 #4D4D4D #353535 #1F1F1F #121212 #060606',
    '#F7F7F7 #DEDEDE #C1C1C1 #A4A4A4 #898989 #6F6F6F #555555 #3D3D3D #262626 #121212',
  ],
  [
    'a dark colour',
    '#400022',
    '#E4C4CF #D4AFBC #C097A6 #A57788 #8A576B #6F394F #571D38 #3F0021 #2E0014 #1C0007',
    '#F9F6F7 #E1DCDE #C5BFC1 #AAA2A5 #8F8689 #756C6F #5C5256 #453A3D #2E2327 #190E12',
  ],
  [
    'a light colour',
    '#F4F6FA',
    '#CCCED2 #B9BABE #A3A5A8 #84868A #67696C #4B4D50 #343538 #1E1F22 #101214 #050608',
    '#F5F7F9 #DCDEE2 #BEC1C6 #A2A5AA #868990 #6B6F76 #51555E #393D46 #222630 #0D121B',
  ],
])('accent and grayscale follow the background: %s', (_, background, accent, grayscale) => {
  expect(colorsOf(getAccentPalette(background))).toBe(accent)
  // Only the hue comes from the background; the chroma rises from 0.004 at step 50 to 0.02 at step
  // 900. Black and #808080 have no hue, so theirs stays 0 and both give the same grays.
  expect(colorsOf(getGrayscalePalette(background))).toBe(grayscale)
})
