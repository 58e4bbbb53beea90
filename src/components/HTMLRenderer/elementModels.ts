import {
  defaultHTMLElementModels as defaults,
  HTMLContentModel,
  type HTMLElementModel,
  isDomElement,
  isDomText,
  type MixedStyleDeclaration,
  type Node,
} from '@native-html/render'

const isFollowed = (element: Node) => {
  let next = element.next
  while (next && !isDomElement(next) && !(isDomText(next) && next.data.trim())) next = next.next
  return Boolean(next)
}

/** What the attribute "type" of a numbered list stands for. */
const NUMBERINGS: Readonly<Record<string, MixedStyleDeclaration['listStyleType']>> = {
  a: 'lower-alpha',
  A: 'upper-alpha',
  i: 'lower-roman',
  I: 'upper-roman',
}

/** A gap under every block but the last of its parent. */
const spaced = <Tag extends string>(model: HTMLElementModel<Tag, HTMLContentModel>, gap: number) =>
  model.extend({
    getMixedUAStyles({ attributes }, element) {
      const listStyleType = NUMBERINGS[attributes['type'] ?? '']
      return { marginTop: 0, marginBottom: isFollowed(element) ? gap : 0, ...(listStyleType && { listStyleType }) }
    },
  })

export const elementModels = (gap: number) => ({
  h1: spaced(defaults.h1, gap),
  h2: spaced(defaults.h2, gap),
  h3: spaced(defaults.h3, gap),
  h4: spaced(defaults.h4, gap),
  h5: spaced(defaults.h5, gap),
  h6: spaced(defaults.h6, gap),
  p: spaced(defaults.p, gap),
  ol: spaced(defaults.ol, gap),
  ul: spaced(defaults.ul, gap),
  caption: defaults.th,
  center: defaults.div,
})

/** Tags that the renderer can't draw, as those of forms and players. */
export const ignoredTags = Object.values(defaults)
  .filter(({ contentModel, tagName }) => contentModel === HTMLContentModel.none && tagName !== 'caption')
  .map(({ tagName }) => tagName)
