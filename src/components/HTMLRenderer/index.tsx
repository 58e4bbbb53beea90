/*
 * Draws HTML as native views. `HTMLRenderer` hands the markup to the library with this app's
 * settings: while it is parsed, `tidyElement` corrects each element and gathers anchors; when it
 * is drawn, the tag styles and own renderers apply. A pressed link comes back through `linksTo`,
 * either to `onJump` with the place found in the shared `Anchors`, or to `openURL`. If drawing
 * throws, the error boundary shows the bare text.
 */
import RenderHTML, {
  type CustomBlockRenderer,
  IMGElement,
  type MixedStyleDeclaration,
  type RenderHTMLProps,
  useIMGElementProps,
} from '@native-html/render'
import { memo, useMemo, useState } from 'react'
import { I18nManager } from 'react-native'
import { useSafeAreaFrame } from 'react-native-safe-area-context'

import { imageSource } from '@/api'
import { useTheme } from '@/theme'

import { ErrorBoundary } from '../ErrorBoundary'
import { Body, textStyles } from '../texts'
import { Anchors, AnchorsContext, type Place, placedBlocks } from './anchors'
import { elementModels, ignoredTags } from './elementModels'
import { openURL } from './openURL'
import { secureAddress } from './secureAddress'
import { tidyElement } from './tidyMarkup'

const CustomImageRenderer: CustomBlockRenderer = (props) => {
  const { getSize } = useTheme()
  const { width } = useSafeAreaFrame()
  const image = useIMGElementProps(props)
  const { uri } = imageSource(secureAddress(props.tnode.attributes['src'] ?? ''))
  return <IMGElement {...image} source={{ uri }} style={{ maxWidth: width - getSize('w-16') }} />
}

/**
 * Kept outside the component, like `domVisitors`, so that the library gets the same object on
 * every draw.
 */
const renderers = { img: CustomImageRenderer, ...placedBlocks }

/** Text from a word processor is black, on the app's dark background. */
const OWN_COLORS: NonNullable<RenderHTMLProps['ignoredStyles']> = ['color', 'backgroundColor']

const domVisitors = { onElement: tidyElement }

/**
 * Read once as the module loads, so a change of direction shows after the next start.
 */
const list = { enableExperimentalRtl: I18nManager.getConstants().isRTL }
/**
 * "#part2" calls `goTo` with "part2", while "docs/rules" goes to `openURL`, which catches a failed
 * opening itself.
 */
const linksTo = (goTo: (anchor: string) => void): NonNullable<RenderHTMLProps['renderersProps']> => ({
  a: {
    // The address as written: the renderer's own reading of it would lose what has no scheme.
    onPress: (_event, _address, { href = '' }) => (href.startsWith('#') ? goTo(href.slice(1)) : void openURL(href)),
  },
  ol: list,
  ul: list,
})

const useHTMLStyle = () => {
  const { applyStyle } = useTheme()
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- the renderer's styles differ only in optional members
  return applyStyle as (classes: string) => MixedStyleDeclaration
}

/**
 * The width is a dependency, so images get a new size when the window turns or is resized.
 */
const useTagsStyles = (width: number) => {
  const { getSize } = useTheme()
  const applyStyle = useHTMLStyle()
  return useMemo(() => {
    const cell = {
      ...applyStyle('p-2 border border-grayscale-200 bg-grayscale-900 flex-shrink'),
      // Over the borders of its neighbours, so that none is double.
      ...applyStyle('-ml-[1px] -mt-[1px]'),
    }
    const link = applyStyle('text-brand-400').color
    return {
      p: applyStyle(textStyles.Body),
      ul: applyStyle(textStyles.Body),
      ol: applyStyle(textStyles.Body),
      h1: applyStyle(textStyles.H1),
      h2: applyStyle(textStyles.H2),
      h3: applyStyle(textStyles.H3),
      h4: applyStyle(textStyles.H4),
      h5: { ...applyStyle(textStyles.Subtitle), ...applyStyle('text-grayscale-50') },
      h6: applyStyle(textStyles.Subtitle),
      a: { color: link, textDecorationColor: link },
      table: applyStyle('bg-grayscale-200'),
      td: cell,
      th: { ...cell, ...applyStyle('items-center') },
      img: { width: width - getSize('w-8') },
    }
  }, [applyStyle, getSize, width])
}

interface HTMLRendererProps extends Omit<RenderHTMLProps, 'source'> {
  source: string | RenderHTMLProps['source']
  /** Goes where a link like "#part2" leads; it gets no place when that isn't in this text. */
  onJump?: (place: Place | undefined, name: string) => void
}

/** For what no renderer can make of it. */
const withoutTags = (source: HTMLRendererProps['source']) =>
  typeof source === 'string' ? source.replaceAll(/<[^>]*>/g, ' ').trim() : ''

/** Draws a server's HTML in the app's text styles. Only a new `source` draws it again. */
export const HTMLRenderer = memo(
  function HTMLRenderer({ source, onJump, ...options }: HTMLRendererProps) {
    // The comparison at the end looks at `source` alone, an object by its identity, so a new
    // `onJump` by itself isn't picked up. Width and theme come from hooks and still get through.
    const { getSize } = useTheme()
    const applyStyle = useHTMLStyle()
    const { width } = useSafeAreaFrame()
    const tagsStyles = useTagsStyles(width)
    const [baseStyle] = useState(() => applyStyle(textStyles.Body))
    const [customHTMLElementModels] = useState(() => elementModels(getSize('mb-2')))
    const [anchors] = useState(() => new Anchors())
    // The place is looked up at the press and not here, because anchors are gathered only once the
    // library parses the markup.
    const renderersProps = useMemo(() => linksTo((name) => onJump?.(anchors.find(name), name)), [anchors, onJump])
    // A new object on each draw would have the library parse the text again, even when just the
    // width changes.
    const html = useMemo(() => (typeof source === 'string' ? { html: source } : source), [source])
    // `options` come last: a caller's `tagsStyles` or `domVisitors` replaces the whole one given
    // here and isn't merged with it.
    return (
      <ErrorBoundary renderFallback={() => <Body>{withoutTags(source)}</Body>}>
        <AnchorsContext value={anchors}>
          <RenderHTML
            baseStyle={baseStyle}
            contentWidth={width}
            customHTMLElementModels={customHTMLElementModels}
            domVisitors={domVisitors}
            ignoredDomTags={ignoredTags}
            ignoredStyles={OWN_COLORS}
            renderers={renderers}
            renderersProps={renderersProps}
            source={html}
            tagsStyles={tagsStyles}
            {...options}
          />
        </AnchorsContext>
      </ErrorBoundary>
    )
  },
  (before, after) => before.source === after.source,
)
