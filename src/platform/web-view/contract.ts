import type { ReactNode, Ref } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'

export interface WebViewHandle {
  /** Runs script in the page. */
  run(script: string): void
  reload(): void
  goBack(): void
}

interface CommonProps {
  ref?: Ref<WebViewHandle>
  /** Runs before the page's own scripts. */
  scriptBeforeLoad?: string
  /** Texts that the page posts, and where it comes from. */
  onMessage?: (text: string, address: string) => void
  onError?: (message: string) => void
  /** Lets developers look into the page. */
  isInspectable?: boolean
  testID?: string
}

/**
 * A page that the user sees. It shares its cookies with the cookie store, unless it is private, and begins anew when the
 * system has ended its process.
 */
export interface PageWebViewProps extends CommonProps {
  address: string
  /** Go with the first page only. */
  headers?: Record<string, string>
  userAgentAddition?: string
  /** Keeps nothing of what the user does there, where the system offers that. */
  isPrivate?: boolean
  /** Whether pages may come from the cache. Not so by default. */
  keepsCache?: boolean
  style?: StyleProp<ViewStyle>
  /** Answering false stops a navigation. Without it, web pages open and everything else does not. */
  shouldOpen?: (address: string) => boolean
  /** Each time a page has loaded. */
  onLoad?: (address: string) => void
  /** Each time the view goes to another address; it can come twice for one. */
  onNavigation?: (address: string) => void
  /** Shown until the first page has loaded. */
  renderLoading?: () => ReactNode
}

/** A hidden page of the app's own, for scripts that need one: no network, no storage. */
export interface ScriptWebViewProps extends CommonProps {
  html: string
  /** The page's process has ended. The view stays empty: only another one can take its place. */
  onProcessEnd?: () => void
  onLoad?: () => void
}
