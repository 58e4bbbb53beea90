import { type CustomBlockRenderer, type Element, isDomElement } from '@native-html/render'
import { type ComponentRef, createContext, use, useCallback, useRef } from 'react'
import { View } from 'react-native'

export type Place = ComponentRef<typeof View>

/** Where links within a text lead, by their names. */
export class Anchors {
  private readonly places = new Map<string, Place>()

  /** For the `ref` of what is drawn there. */
  place = (names: readonly string[]) => (view: Place | null) => {
    for (const name of names) {
      if (view) this.places.set(name, view)
      else this.places.delete(name)
    }
  }

  find(name: string) {
    return this.places.get(name)
  }
}

/** For what scrolls texts. `top` is the `ref` of the first thing in it; `scrollTo` gets the distance from there. */
export function useJump(scrollTo: (y: number) => void) {
  const top = useRef<Place>(null)
  const jumpTo = useCallback(
    (place: Place | undefined) =>
      top.current?.measureInWindow((_left, begin) => place?.measureInWindow((_x, y) => scrollTo(y - begin))),
    [scrollTo],
  )
  return { jumpTo, top }
}

export const AnchorsContext = createContext(new Anchors())

/** Blocks that can be found again once they are drawn. */
const PLACED = ['p', 'div', 'section', 'li', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6']

const NAMES = 'data-anchors'

/** A block takes over the names within it: word processors put them on empty elements, which aren't drawn. */
export function gatherAnchors({ attribs, children }: Element) {
  const below = children.flatMap((child) => {
    if (!isDomElement(child) || PLACED.includes(child.name)) return []
    return child.attribs[NAMES]?.split(' ') ?? []
  })
  const names = [attribs['id'], attribs['name'], ...below].filter(Boolean)
  if (names.length > 0) attribs[NAMES] = names.join(' ')
}

const PlacedBlock: CustomBlockRenderer = ({ TDefaultRenderer, ...props }) => {
  const anchors = use(AnchorsContext)
  const names = props.tnode.attributes[NAMES]?.split(' ')
  const block = <TDefaultRenderer {...props} />
  if (!names) return block
  return (
    <View collapsable={false} ref={anchors.place(names)}>
      {block}
    </View>
  )
}

export const placedBlocks = Object.fromEntries(PLACED.map((tag) => [tag, PlacedBlock]))
