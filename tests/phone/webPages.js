const { createContext, runInContext } = require('node:vm')

const STATE = { canGoBack: false, canGoForward: false, lockIdentifier: 0, title: '', url: 'about:blank' }

/** Gives a phone's web views their pages: scripts run there, and nothing is drawn. */
function addWebPages(views) {
  const pages = new Map()

  views.onMount.RNCWebView = (view) => {
    const page = createContext({ console })
    page.window = runInContext('globalThis', page)
    page.ReactNativeWebView = {
      postMessage: (data) => setTimeout(() => views.send(view, 'topMessage', { ...STATE, data })),
    }
    pages.set(view.tag, page)
    views.send(view, 'topLoadingStart', { ...STATE, loading: true, navigationType: 'other' })
    setTimeout(() => views.send(view, 'topLoadingFinish', { ...STATE, loading: false }))
  }

  // A page that isn't on the screen is paused.
  views.commands.injectJavaScript = (view, script) => {
    if (!views.isTakenOff(view)) runInContext(script, pages.get(view.tag))
  }
}

module.exports = { addWebPages }
