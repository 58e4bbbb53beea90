import { type CustomBlockRenderer, type Element, isDomElement } from '@native-html/render'
import { type ComponentRef, createContext, use } from 'react'
import { View } from 'react-native'

type Place = ComponentRef<typeof View>

/** Where links within a text lead, by their names. The text itself has the empty one. */
export class Anchors {
  private readonly places = new Map<string, Place>()

  /** For the `ref` of what is drawn there. */
  place = (names: readonly string[]) => (view: Place | null) => {
    for (const name of names) {
      if (view) this.places.set(name, view)
      else this.places.delete(name)
    }
  }

  /** Tells how far below the beginning of the text it is. */
  find(name: string, onFound: (y: number) => void) {
    const text = this.places.get('')
    if (text) this.places.get(name)?.measureLayout(text, (_x, y) => onFound(y))
  }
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
