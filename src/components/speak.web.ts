let region: HTMLElement | undefined

/** A browser speaks what changes in a live region. */
export const speak = (text: string) => {
  if (!region) {
    region = document.createElement('div')
    region.ariaLive = 'assertive'
    region.style.cssText = 'position: absolute; width: 1px; height: 1px; overflow: hidden; clip-path: inset(50%)'
    document.body.append(region)
  }
  // The same text twice would be no change.
  region.replaceChildren(document.createTextNode(text))
}
