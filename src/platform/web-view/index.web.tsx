import { useEffectEvent, useImperativeHandle, useLayoutEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { rememberCookies } from '../cookies/browserCookies'
import { localAddress } from '../http'

import type { PageWebViewProps, ScriptWebViewProps } from './contract'
import { frameBridge, readFrameReport, type FrameReport } from './pageBridge'
import { sealPage } from './sealedPage'

export * from './contract'

type Handlers = Partial<Record<FrameReport['kind'], ((text: string) => void) | undefined>>

/** The frame's side of the handle, and the ear for what the frame reports. */
function useFrame(ref: PageWebViewProps['ref'], reload: (frame: HTMLIFrameElement) => void, handlers: Handlers) {
  const frame = useRef<HTMLIFrameElement>(null)
  useImperativeHandle(ref, () => ({
    run: (script) => frame.current?.contentWindow?.postMessage({ runInFrame: script }, '*'),
    reload: () => frame.current && reload(frame.current),
    goBack: () => frame.current?.contentWindow?.history.back(),
  }))

  const receive = useEffectEvent((event: MessageEvent) => {
    const report = readFrameReport(event, frame.current?.contentWindow)
    if (report) handlers[report.kind]?.(report.text)
  })
  // A later effect would miss what the page posts at its start.
  useLayoutEffect(() => {
    const listener = (event: MessageEvent) => receive(event)
    window.addEventListener('message', listener)
    return () => window.removeEventListener('message', listener)
  }, [])
  return frame
}

const filling = { border: 0, width: '100%', height: '100%' } as const

/**
 * Shows pages that the local server serves; only those have the script through which a page and the app talk. They need
 * their host's cookies, which belong to the app's own origin here, so a sandbox could not keep them from anything.
 */
export function PageWebView({ address, shouldOpen, renderLoading, ...props }: PageWebViewProps) {
  const [isLoading, setIsLoading] = useState(true)
  const shownAddress = useRef(address)
  const frame = useFrame(props.ref, (element) => element.contentWindow?.location.reload(), {
    message: (text) => props.onMessage?.(text, shownAddress.current),
    cookies: rememberCookies,
    navigation(page) {
      // Each page tells it before its own scripts run.
      shownAddress.current = page
      props.onNavigation?.(page)
    },
    load: props.onLoad,
    open(link) {
      const opens = shouldOpen ? shouldOpen(link) : link.startsWith('https:')
      if (opens) frame.current?.contentWindow?.location.assign(localAddress(link))
    },
  })

  return (
    <View style={[{ flex: 1 }, props.style]} testID={props.testID}>
      {/* oxlint-disable-next-line react/iframe-missing-sandbox */}
      <iframe
        ref={frame}
        title="Page"
        src={localAddress(address)}
        data-script-before-load={props.scriptBeforeLoad}
        style={filling}
        onLoad={() => {
          setIsLoading(false)
          const problem = problemOf(frame.current)
          if (problem) props.onError?.(problem)
        }}
      />
      {isLoading && renderLoading && <View style={StyleSheet.absoluteFill}>{renderLoading()}</View>}
    </View>
  )
}

function problemOf(frame: HTMLIFrameElement | null) {
  // The browser's own page about a failure is closed to scripts.
  if (!frame?.contentDocument) return 'The page could not be loaded'
  const [navigation] = frame.contentWindow?.performance.getEntriesByType('navigation') ?? []
  const status: unknown = Object(navigation).responseStatus
  return typeof status === 'number' && status >= 400 ? `The server answered with status ${status}` : undefined
}

/** As a text within a script, so that no "</script>" in it ends the element. */
const quote = (script: string) => JSON.stringify(script).replaceAll('<', '\\u003c')

export function ScriptWebView({ html, scriptBeforeLoad = '', ...props }: ScriptWebViewProps) {
  const page = sealPage(`<script>${frameBridge}(0, eval)(${quote(scriptBeforeLoad)})</script>${html}`)
  const reload = (element: HTMLIFrameElement) => {
    element.srcdoc = page
  }
  const frame = useFrame(props.ref, reload, { message: (text) => props.onMessage?.(text, 'about:srcdoc') })

  return (
    <iframe
      ref={frame}
      title="Scripts"
      srcDoc={page}
      sandbox="allow-scripts"
      data-testid={props.testID}
      style={{ display: 'none' }}
      onLoad={props.onLoad}
    />
  )
}
