/** What a site's address must look like: the server, "/" and the name of the site. */
export const KLSiteRegex = /^(https:\/\/)?(www\.)?[-a-zA-Z0-9@:%._+~#=]{2,256}\.[a-z]{2,4}\/[-a-zA-Z0-9]{1,64}$/

export function removeProtocol(address: string): string {
  return address.replace(/https?:\/\//gi, '')
}

/** An address without its protocol, or with "https://" whatever it had. */
export function formatUrl(address: string | null | undefined, addProtocol = false, trim = true): string {
  if (address == null) return ''
  let url = removeProtocol(address)
  if (trim) url = url.trim().replace(/\/$/, '')
  return addProtocol ? `https://${url}` : url
}

/** "perf.example.com" of "HTTPS://user@Perf.Example.com:443/site". Nothing for what is no address of a web page. */
export function hostOf(address: string) {
  const [, authority = ''] = /^(?:https?:\/\/)?([^/\\?#\s]+)/i.exec(address.trim()) ?? []
  // What stands before an "@" is a name to sign in with, and may look like a host.
  const host = authority.slice(authority.lastIndexOf('@') + 1).replace(/:(?:443|80)?$/, '')
  return host ? host.toLowerCase() : undefined
}
