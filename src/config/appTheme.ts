/**
 * Describes a theme, in which only the header image may be null.
 */
export interface AppTheme {
  background: string
  brand: string
  enableDarkTheme: boolean
  headerBackgroundImage: string | null
  logo: string
}
