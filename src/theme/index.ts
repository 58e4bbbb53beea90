export { styled } from './styled'
export { ThemeProvider, useTheme } from './ThemeProvider'
export type { ApplyStyle, UtilityStyle } from './utilitySheet'
export type { GetColor } from './colors'
