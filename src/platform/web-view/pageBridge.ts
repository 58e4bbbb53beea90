/**
 * Scripts that give a page inside a browser's frame what a phone's web view gives it. Plain texts without imports, so
 * that the local server, too, can load this file.
 */

/**
 * `window.ReactNativeWebView.postMessage(text)` towards the app, and scripts from the app.
 * Every message is {frame: kind, text}; "*" because a frame without an origin of its own cannot name the app's.
 */
export const frameBridge = `
window.tellApp = (kind, text) => parent.postMessage({ frame: kind, text: String(text) }, '*');
window.ReactNativeWebView = { postMessage: (text) => tellApp('message', text) };
addEventListener('message', (event) => {
  if (event.source === parent && typeof event.data?.runInFrame === 'string') (0, eval)(event.data.runInFrame);
});
`

/**
 * For HTML pages that the local server serves as "/hosts/HOST/path": the first script of their head. The app reads the
 * addresses as the "https://HOST/path" that they stand for. Links and forms that begin with "/" mean the host's pages,
 * so they are led back below "/hosts/HOST"; pictures and requests of a page must have relative addresses.
 *
 * Cookies that a host sets must reach the browser with the path "/hosts/HOST", and without "Domain", "Secure" and
 * "HttpOnly": the app reads the session of a finished sign-in from them.
 */
export const pageBridge = `(() => {
const host = location.pathname.split('/')[2];
const publicAddress = (address) => {
  const url = new URL(address, document.baseURI);
  if (url.origin !== location.origin) return url.href;
  const path = url.pathname.startsWith('/hosts/') ? url.pathname.slice(7) : host + url.pathname;
  return 'https://' + path + url.search + url.hash;
};
const localAddress = (address) => address.replace(/^https:\\/\\/([^/?#]+)\\/?/i, '/hosts/$1/');

addEventListener('submit', ({ target }) => {
  target.setAttribute('action', localAddress(publicAddress(target.getAttribute('action') || location.href)));
});

const isFrame = window.frameElement && !window.ReactNativeWebView;
addEventListener('click', (event) => {
  const link = event.target.closest?.('a[href]');
  if (!link || event.defaultPrevented || link.getAttribute('href').startsWith('#')) return;
  const address = publicAddress(link.getAttribute('href'));
  if (isFrame) {
    event.preventDefault();
    tellApp('open', address);
  } else {
    link.href = localAddress(address);
  }
});

if (!isFrame) return;
${frameBridge}
(0, eval)(frameElement.dataset.scriptBeforeLoad || '');
const tellCookies = () => tellApp('cookies', 'https://' + host + ' ' + document.cookie);
tellCookies();
tellApp('navigation', publicAddress(location.href));
addEventListener('load', () => {
  tellCookies();
  tellApp('load', publicAddress(location.href));
});
})();`

export type FrameReport = {
  kind: 'message' | 'navigation' | 'open' | 'load' | 'cookies'
  text: string
}

const KINDS: readonly unknown[] = ['message', 'navigation', 'open', 'load', 'cookies'] satisfies FrameReport['kind'][]

const isReport = (data: unknown): data is { frame: FrameReport['kind']; text: string } =>
  typeof data === 'object' &&
  data !== null &&
  'frame' in data &&
  KINDS.includes(data.frame) &&
  'text' in data &&
  typeof data.text === 'string'

/** What a frame tells the app; null for everything that other windows and scripts post. */
export function readFrameReport(event: Pick<MessageEvent, 'source' | 'data'>, frame: unknown): FrameReport | null {
  const data: unknown = event.data
  if (!frame || event.source !== frame || !isReport(data)) return null
  return { kind: data.frame, text: data.text }
}
