import { useImperativeHandle, useRef, useState } from 'react'
import { Platform, View } from 'react-native'
import { WebView, type WebViewProps } from 'react-native-webview'

import { localAddress, publicAddress } from '../http'

import type { PageWebViewProps, ScriptWebViewProps } from './contract'
import { sealPage } from './sealedPage'

export * from './contract'

/** On Android a private view begins by deleting the cookies of the whole app. */
const CAN_BE_PRIVATE = Platform.OS === 'ios'

/** Some pages are too large for a phone, and would end each time. */
const MOST_REVIVALS = 3

type CommonProps = Pick<
  ScriptWebViewProps,
  'ref' | 'scriptBeforeLoad' | 'onMessage' | 'onError' | 'onProcessEnd' | 'isInspectable' | 'testID'
>

/** What both views ask of the system's. */
function useSystemView(props: CommonProps) {
  const view = useRef<WebView<object>>(null)
  useImperativeHandle(props.ref, () => ({
    // The closing value keeps iOS from reporting a result that it cannot hand over.
    run: (script) => view.current?.injectJavaScript(`${script}\n;true`),
    reload: () => view.current?.reload(),
    goBack: () => view.current?.goBack(),
  }))

  return {
    ref: view,
    ...(props.testID && { testID: props.testID }),
    injectedJavaScriptBeforeContentLoaded: props.scriptBeforeLoad ?? '',
    // Pages can post only where there is a listener.
    onMessage: ({ nativeEvent }) => props.onMessage?.(nativeEvent.data, publicAddress(nativeEvent.url)),
    onError: ({ nativeEvent }) => props.onError?.(nativeEvent.description),
    onContentProcessDidTerminate: () => props.onProcessEnd?.(),
    onRenderProcessGone: () => props.onProcessEnd?.(),
    webviewDebuggingEnabled: props.isInspectable ?? false,
    setSupportMultipleWindows: false,
    allowsLinkPreview: false,
    // Addresses outside this list would be opened in other apps without a question.
    originWhitelist: ['*'],
  } satisfies WebViewProps & { ref: unknown }
}

const isWebPage = (address: string) => /^(https?|about):/i.test(address)

export function PageWebView({
  address,
  headers,
  userAgentAddition = '',
  isPrivate = false,
  keepsCache = false,
  style,
  shouldOpen = isWebPage,
  onLoad,
  onNavigation,
  renderLoading,
  ...common
}: PageWebViewProps) {
  const [revivals, setRevivals] = useState(0)
  const revive = () => revivals < MOST_REVIVALS && setRevivals(revivals + 1)
  return (
    <WebView<object>
      // Android never shows anything again in a view whose process has ended.
      key={revivals}
      {...useSystemView({ ...common, onProcessEnd: revive })}
      source={{ uri: localAddress(address), ...(headers && { headers }) }}
      style={style}
      applicationNameForUserAgent={userAgentAddition}
      incognito={isPrivate && CAN_BE_PRIVATE}
      cacheEnabled={keepsCache}
      // On iOS it copies a page's cookies to where every other page gets them from.
      sharedCookiesEnabled={!isPrivate}
      thirdPartyCookiesEnabled
      allowsInlineMediaPlayback
      autoManageStatusBarEnabled={false}
      onShouldStartLoadWithRequest={({ url }) => shouldOpen(publicAddress(url))}
      onLoad={({ nativeEvent }) => onLoad?.(publicAddress(nativeEvent.url))}
      onHttpError={({ nativeEvent }) => common.onError?.(`The server answered with status ${nativeEvent.statusCode}`)}
      onNavigationStateChange={({ url }) => onNavigation?.(publicAddress(url))}
      {...(renderLoading && { startInLoadingState: true, renderLoading: () => <>{renderLoading()}</> })}
    />
  )
}

/** On iPhones there is no page below `display: 'none'`, and one that isn't in the window is paused. */
const UNSEEN = {
  height: 1,
  left: 0,
  opacity: 0,
  pointerEvents: 'none',
  position: 'absolute',
  top: 0,
  width: 1,
} as const

export function ScriptWebView({ html, onLoad, ...common }: ScriptWebViewProps) {
  return (
    <View aria-hidden style={UNSEEN}>
      <WebView<object>
        {...useSystemView(common)}
        source={{ html: sealPage(html) }}
        incognito={CAN_BE_PRIVATE}
        cacheEnabled={false}
        domStorageEnabled={false}
        onShouldStartLoadWithRequest={({ url }) => /^(about|data):/.test(url)}
        onLoad={() => onLoad?.()}
      />
    </View>
  )
}
