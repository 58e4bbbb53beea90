import { useImperativeHandle, useLayoutEffect } from 'react'
import { View } from 'react-native'

import type { PageWebViewProps, ScriptWebViewProps, WebViewHandle } from './contract'

export * from './contract'

/** A view on the screen: a test plays the page by calling the handlers in `props`, and reads what the app did to it. */
class ShownView<Props> {
  props: Props | null = null
  readonly scripts: string[] = []
  reloads = 0

  show = (props: Props | null) => {
    this.props = props
  }

  readonly handle: WebViewHandle = {
    run: (script) => this.scripts.push(script),
    reload: () => {
      this.reloads += 1
    },
    goBack: () => {},
  }
}

export const pageView = new ShownView<PageWebViewProps>()
export const scriptView = new ShownView<ScriptWebViewProps>()

export function PageWebView(props: PageWebViewProps) {
  useImperativeHandle(props.ref, () => pageView.handle)
  useLayoutEffect(() => pageView.show(props))
  useLayoutEffect(() => () => pageView.show(null), [])
  return <View testID={props.testID} />
}

export function ScriptWebView(props: ScriptWebViewProps) {
  useImperativeHandle(props.ref, () => scriptView.handle)
  useLayoutEffect(() => scriptView.show(props))
  useLayoutEffect(() => () => scriptView.show(null), [])
  return null
}
