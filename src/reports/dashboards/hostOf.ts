/** "perf.example.com" of "HTTPS://user@Perf.Example.com:443/site". Nothing for what is no address of a web page. */
export function hostOf(address: string) {
  const [, authority = ''] = /^(?:https?:\/\/)?([^/\\?#\s]+)/i.exec(address.trim()) ?? []
  // What stands before an "@" is a name to sign in with, and may look like a host.
  const host = authority.slice(authority.lastIndexOf('@') + 1).replace(/:(?:443|80)?$/, '')
  return host ? host.toLowerCase() : undefined
}
