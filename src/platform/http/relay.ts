/** A browser does not let scripts set "Cookie": it travels under another name, and the local server puts it back. */
export function relayedHeaders({
  Cookie: cookie,
  ...others
}: Readonly<Record<string, string>>): Record<string, string> {
  return cookie === undefined ? others : { ...others, 'x-relay-cookie': cookie }
}
