/*
 * Builds pages and redirects, and adapts a host's replies for a browser that reaches the hosts as
 * folders under /hosts/. The first helpers write replies as the host itself would send them. The
 * relay then moves redirects and cookies into the host's folder and adds a script to HTML pages.
 */
import { pageBridge } from '../src/platform/web-view/pageBridge.ts'
import type { SiteReply } from './request.ts'

const STYLE = `
  body { font: 16px/1.5 system-ui, sans-serif; margin: 0; background: #eef2f5; color: #17212b }
  main { max-width: 24rem; margin: 3rem auto; padding: 1.5rem; background: #fff; border-radius: .75rem }
  h1 { font-size: 1.25rem; margin-top: 0 }
  label { display: block; margin: 1rem 0 0 }
  input, button { font: inherit; box-sizing: border-box; width: 100%; padding: .6rem; margin-top: .25rem }
  button { margin-top: 1.5rem; background: #0a6f85; color: #fff; border: 0; border-radius: .4rem }
  table { width: 100%; border-collapse: collapse }
  th, td { text-align: left; padding: .4rem; border-bottom: 1px solid #dde4ea; font-weight: normal }
  [role=alert] { color: #b3261e }
`

/**
 * The ampersand has to go first, or the entities made by the other steps would be escaped again
 * and "<" would end as "&amp;lt;".
 */
export const escapeHtml = (text: string): string =>
  text.replaceAll('&', '&amp;').replaceAll('<', '&lt;').replaceAll('>', '&gt;').replaceAll('"', '&quot;')

/**
 * The title is escaped here, but the content goes in as HTML, so callers must escape the values
 * they put into it.
 */
export const pageReply = (title: string, content: string, status = 200): SiteReply => ({
  status,
  headers: { 'content-type': 'text/html; charset=utf-8' },
  body: `<!doctype html><html lang="en"><head><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1"><title>${escapeHtml(title)}</title>
<style>${STYLE}</style></head><body><main><h1>${escapeHtml(title)}</h1>${content}</main></body></html>`,
})

/**
 * A 303 makes the browser fetch the new address with GET, even after a posted form.
 */
export const redirectReply = (location: string, headers: SiteReply['headers'] = {}): SiteReply => ({
  status: 303,
  headers: { ...headers, location },
  body: '',
})

/**
 * On host h, "/home" becomes "/hosts/h/home", while a full https address goes to the folder of its
 * own host. The second step skips paths already under /hosts/, or the result of the first would
 * get a second prefix.
 */
const localPath = (host: string, address: string) =>
  address.replace(/^https:\/\/([^/?#]+)\/?/, '/hosts/$1/').replace(/^\/(?!hosts\/)/, `/hosts/${host}/`)

/**
 * The host's folder replaces the cookie's own path, which keeps cookies of the same name from two
 * hosts apart.
 */
const localCookie = (host: string, cookie: string) =>
  cookie
    .split('; ')
    .filter((part) => !/^(?:Path|Domain|Secure|HttpOnly)\b/i.test(part))
    .concat(`Path=/hosts/${host}`)
    .join('; ')

/** A host's reply as the browser app needs it, which sees every host as a folder of this server. */
export const relayReply = (host: string, reply: SiteReply): SiteReply => {
  const { location, 'set-cookie': cookies = [], ...headers } = reply.headers
  // The script is inserted through a function because a plain replacement string would have
  // sequences such as "$&" in it interpreted.
  const isPage = headers['content-type']?.includes('text/html') === true
  return {
    ...reply,
    headers: {
      ...headers,
      ...(typeof location === 'string' && { location: localPath(host, location) }),
      'set-cookie': [cookies].flat().map((cookie) => localCookie(host, cookie)),
    },
    body: isPage ? String(reply.body).replace('<head>', () => `<head><script>${pageBridge}</script>`) : reply.body,
  }
}
