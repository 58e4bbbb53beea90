import {
  createContext,
  memo,
  type PropsWithChildren,
  type ReactElement,
  type ReactNode,
  type Ref,
  useContext,
  useMemo,
  useState,
} from 'react'
import {
  LayoutAnimation,
  RefreshControl,
  type RefreshControlProps,
  SectionList,
  type SectionListProps,
  type SectionListRenderItem,
  type StyleProp,
  View,
  type ViewStyle,
} from 'react-native'
import Animated from 'react-native-reanimated'

import { useTheme } from '@/theme'

import { closesKeyboard } from './closeKeyboard'
import { Divider } from './Divider'
import { Icon, type IconName } from './Icon'
import { useIconLabel } from './iconLabel'
import { PressableRow } from './PressableRow'
import { H3 } from './texts'
import { Touchable } from './Touchable'

type SectionId = string | number

/** An item is drawn again when it or its section is another object than before. */
export interface Section<Item = unknown> {
  /** A section without an id, or with the id 0, can't be closed. */
  id?: SectionId | undefined
  data: readonly Item[]
  title?: string | ReactElement | undefined
  titleStyle?: StyleProp<ViewStyle>
  subtitle?: ReactNode
  renderIcon?: IconName | ReactElement | boolean | undefined
  /** A colour class: "text-danger-500". */
  renderIconColor?: string | undefined
  renderIconOnPress?: (() => void) | undefined
  /** What a screen reader calls that button, where the icon alone doesn't say enough. */
  renderIconLabel?: string | undefined
  /** A press on the header closes the section and opens it again. */
  sectionToggleEnabled?: boolean | undefined
  renderSection?(item: Item, section: Section<Item>): ReactNode
  /** The list's own way to draw an item, for a section without `renderSection`. */
  renderItem?(this: void, info: Parameters<SectionListRenderItem<Item, Section<Item>>>[0]): ReactNode
}

interface AnimatedSectionListProps extends Omit<SectionListProps<unknown, Section>, 'sections'> {
  ref?: Ref<SectionList<unknown, Section>>
  sections: readonly Section[]
  /** Title of the refresh spinner. */
  refreshText?: string | undefined
  /** The look of section headers: on the screen's background, or on the lighter one of sheets. */
  titleType?: 'default' | 'alternate' | undefined
  titleSeparator?: boolean | undefined
  titleStyle?: StyleProp<ViewStyle>
  sectionSeparator?: boolean | undefined
  /** Keeps closed what the user closed when other sections are given. */
  disableReset?: boolean | undefined
  initialSectionsClosed?: readonly SectionId[] | undefined
}

const NONE: readonly SectionId[] = []

const Closing = createContext({
  sectionsClosed: NONE,
  toggleSectionClosed: (_id: SectionId) => {},
  resetSectionsClosed: () => {},
})

const useIsClosed = ({ id }: Section) => {
  const { sectionsClosed } = useContext(Closing)
  return id ? sectionsClosed.includes(id) : false
}

const closingAnimation = {
  duration: 400,
  update: {
    type: LayoutAnimation.Types.spring,
    property: LayoutAnimation.Properties.scaleY,
    springDamping: 0.85,
  },
}

interface ClosableSectionsProps extends PropsWithChildren {
  initial: readonly SectionId[]
  /** Others bring back what was closed at first; null keeps what the user closed. */
  resetBy: readonly Section[] | null
}

/** Holds what is closed beside the list, which then isn't drawn again when a section closes. */
const ClosableSections = ({ initial, resetBy, children }: ClosableSectionsProps) => {
  const [sectionsClosed, setSectionsClosed] = useState(initial)
  const closing = useMemo(
    () => ({
      sectionsClosed,
      toggleSectionClosed(id: SectionId) {
        LayoutAnimation.configureNext(closingAnimation)
        const others = sectionsClosed.filter((other) => other !== id)
        setSectionsClosed(others.length < sectionsClosed.length ? others : [...others, id])
      },
      resetSectionsClosed() {
        if (sectionsClosed.length > 0) setSectionsClosed(initial)
      },
    }),
    [sectionsClosed, initial],
  )

  const [lastReset, setLastReset] = useState(resetBy)
  if (resetBy !== lastReset) {
    setLastReset(resetBy)
    if (resetBy) closing.resetSectionsClosed()
  }

  return <Closing value={closing}>{children}</Closing>
}

/** What a closed section holds stays mounted: it's all there when it opens, and hidden from everybody until then. */
const Closable = ({ section, children }: PropsWithChildren<{ section: Section }>) => {
  const { applyStyle } = useTheme()
  return <View style={applyStyle(useIsClosed(section) ? 'hidden' : 'overflow-hidden')}>{children}</View>
}

type ItemInfo = Parameters<SectionListRenderItem<unknown, Section>>[0]

interface SectionItemProps {
  section: Section
  info: ItemInfo
  hasSeparator: boolean
}

/** The list draws all its rows again whenever it's scrolled on; most are the same as before. */
const SectionItem = memo(
  ({ section, info, hasSeparator }: SectionItemProps) => (
    <Closable section={section}>
      {section.renderSection ? section.renderSection(info.item, section) : section.renderItem?.(info)}
      {hasSeparator && <Divider />}
    </Closable>
  ),
  (before, after) =>
    before.section === after.section &&
    before.info.item === after.info.item &&
    before.info.index === after.info.index &&
    before.hasSeparator === after.hasSeparator,
)

interface SectionHeaderProps extends Pick<AnimatedSectionListProps, 'titleType' | 'titleSeparator' | 'titleStyle'> {
  section: Section
}

const SectionHeader = ({ section, titleType = 'default', titleSeparator, titleStyle }: SectionHeaderProps) => {
  const { applyStyle, getColor, getSize } = useTheme()
  const iconLabel = useIconLabel()
  const isClosed = useIsClosed(section)
  const { toggleSectionClosed } = useContext(Closing)
  const { id, title, subtitle, renderIcon, renderIconColor, renderIconOnPress, renderIconLabel, sectionToggleEnabled } =
    section
  if (!title && !renderIcon) return null

  const iconSize = getSize('text-2xl')
  const isNamedIcon = typeof renderIcon === 'string'
  const icon = isNamedIcon ? (
    <Icon color={getColor(renderIconColor ?? 'text-grayscale-50')} name={renderIcon} size={iconSize} />
  ) : (
    renderIcon
  )
  const iconButton = renderIconOnPress && (
    <Touchable
      aria-label={renderIconLabel ?? (isNamedIcon ? iconLabel(renderIcon) : undefined)}
      hitSlop={applyStyle('inset-3')}
      style={applyStyle('ml-3')}
      onPress={renderIconOnPress}
    >
      {icon}
    </Touchable>
  )

  return (
    <>
      <PressableRow
        aria-expanded={sectionToggleEnabled ? !isClosed : undefined}
        aside={iconButton}
        style={[
          applyStyle(titleType === 'alternate' ? 'px-2 py-3 bg-accent-700' : 'px-4 py-3 bg-accent-900'),
          titleStyle,
          section.titleStyle,
        ]}
        onPress={sectionToggleEnabled ? () => id && toggleSectionClosed(id) : undefined}
      >
        <View style={applyStyle('flex-1')}>
          {typeof title === 'string' ? (
            <H3 numberOfLines={2} testID="section-title-text">
              {title}
            </H3>
          ) : (
            title
          )}
          {title && subtitle}
        </View>
        {sectionToggleEnabled && <Icon name={isClosed ? 'chevron-down' : 'chevron-up'} size={iconSize} />}
        {icon && !iconButton && <View style={applyStyle('ml-3')}>{icon}</View>}
      </PressableRow>
      {titleSeparator && <Divider />}
    </>
  )
}

/** Takes whatever else the list gives to its refresh control. */
const Refresh = ({ onRefresh, ...control }: RefreshControlProps) => {
  const { getColor } = useTheme()
  const { resetSectionsClosed } = useContext(Closing)
  return (
    <RefreshControl
      colors={[getColor('text-grayscale-800')]}
      progressBackgroundColor={getColor('bg-grayscale-50')}
      tintColor={getColor('text-grayscale-50')}
      titleColor={getColor('text-grayscale-400')}
      onRefresh={() => {
        resetSectionsClosed()
        void onRefresh?.()
      }}
      {...control}
    />
  )
}

const AnimatedList = Animated.createAnimatedComponent(SectionList<unknown, Section>)

/** The list of a screen, in sections that can be closed. */
export const AnimatedSectionList = memo(function AnimatedSectionList({
  sections,
  refreshing,
  onRefresh,
  refreshText,
  contentContainerStyle,
  titleType,
  titleSeparator,
  titleStyle,
  sectionSeparator = false,
  disableReset = false,
  initialSectionsClosed = NONE,
  ...list
}: AnimatedSectionListProps) {
  const { applyStyle } = useTheme()
  const isRefreshing = refreshing ?? false

  const listedSections = useMemo(
    () =>
      sections.map((section) => {
        if (!section.renderItem) return section
        // The list would draw these items past the list's own `renderItem`, and so past what closes them.
        const renderItem = (info: ItemInfo) => <SectionItem hasSeparator={false} info={info} section={section} />
        return { ...section, renderItem }
      }),
    [sections],
  )

  return (
    <ClosableSections initial={initialSectionsClosed} resetBy={disableReset ? null : sections}>
      <AnimatedList
        contentContainerStyle={[!isRefreshing && applyStyle('flex-grow pb-4'), contentContainerStyle]}
        indicatorStyle="white"
        initialNumToRender={3}
        keyboardShouldPersistTaps="handled"
        keyExtractor={(_item, index) => String(index)}
        refreshControl={
          onRefresh ? <Refresh refreshing={isRefreshing} title={refreshText} onRefresh={onRefresh} /> : undefined
        }
        renderItem={(info) =>
          info.section.renderSection ? (
            <SectionItem hasSeparator={sectionSeparator} info={info} section={info.section} />
          ) : null
        }
        renderSectionHeader={({ section }) => (
          <SectionHeader
            section={section}
            titleSeparator={titleSeparator}
            titleStyle={titleStyle}
            titleType={titleType}
          />
        )}
        scrollEventThrottle={16}
        sections={listedSections}
        stickySectionHeadersEnabled
        {...closesKeyboard}
        {...list}
      />
    </ClosableSections>
  )
})
