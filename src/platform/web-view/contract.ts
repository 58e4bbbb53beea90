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
  /** Texts that the page posts. */
  onMessage?: (text: string) => void
  onLoad?: () => void
  onError?: (message: string) => void
  /** The page's process has ended; the view stays empty until it is reloaded. */
  onProcessEnd?: () => void
  /** Lets developers look into the page. */
  isInspectable?: boolean
}

/** A page that the user sees. It shares its cookies with the cookie store. */
export interface PageWebViewProps extends CommonProps {
  address: string
  headers?: Record<string, string>
  userAgentAddition?: string
  style?: StyleProp<ViewStyle>
  /** Answering false stops a navigation. */
  shouldOpen?: (address: string) => boolean
  onNavigation?: (address: string) => void
  renderLoading?: () => ReactNode
}

/** A hidden page of the app's own, for scripts that need one: no network, no storage. */
export interface ScriptWebViewProps extends CommonProps {
  html: string
}
