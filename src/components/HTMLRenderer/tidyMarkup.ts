import { defaultHTMLElementModels, type Element } from '@native-html/render'

import { gatherAnchors } from './anchors'

/** More would overflow the stack of the renderer, and of a phone's own views long before that. */
const DEEPEST = 60

const KNOWN_TAGS: ReadonlySet<string> = new Set([...Object.keys(defaultHTMLElementModels), 'center'])

/** Runs for each element as soon as its end has been read. What it holds is always shown, whatever the markup is. */
export function tidyElement(element: Element) {
  // Word processors leave tags of their own, which the renderer would leave out; on some names it fails.
  if (!KNOWN_TAGS.has(element.name)) element.name = 'span'
  gatherAnchors(element)
  if (isTooDeep(element)) unwrap(element)
}

function isTooDeep(element: Element) {
  let { parent } = element
  for (let depth = 1; parent && depth < DEEPEST; depth++) ({ parent } = parent)
  return parent !== null
}

/** Its parent takes its place. Nothing follows it there yet. */
function unwrap(element: Element) {
  const { parent, children } = element
  if (!parent) return
  parent.children.pop()
  for (const child of children) {
    const previous = parent.children.at(-1) ?? null
    child.parent = parent
    child.prev = previous
    if (previous) previous.next = child
    parent.children.push(child)
  }
}
