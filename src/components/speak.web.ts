let region: HTMLElement | undefined

/** A browser speaks what changes in a live region. Its text stands apart from the page, where it would be there twice. */
const makeRegion = () => {
  const host = document.createElement('div')
  host.style.cssText = 'position: absolute; width: 1px; height: 1px; overflow: hidden; clip-path: inset(50%)'
  const made = document.createElement('div')
  made.ariaLive = 'assertive'
  host.attachShadow({ mode: 'closed' }).append(made)
  document.body.append(host)
  return made
}

export const speak = (text: string) => {
  region ??= makeRegion()
  // The same text twice would be no change.
  region.replaceChildren(document.createTextNode(text))
}
