export { styled } from './styled'
export { ThemeProvider, useTheme } from './ThemeProvider'
