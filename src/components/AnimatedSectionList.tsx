import { createContext, memo, type ReactElement, type ReactNode, type Ref, useContext, useMemo, useState } from 'react'
import {
  LayoutAnimation,
  RefreshControl,
  SectionList,
  type SectionListProps,
  type SectionListRenderItem,
  type StyleProp,
  View,
  type ViewStyle,
} from 'react-native'
import Animated from 'react-native-reanimated'

import { useTheme } from '@/theme'

import { Divider } from './Divider'
import { Icon, type IconName } from './Icon'
import { useIconLabel } from './iconLabel'
import { PressableRow } from './PressableRow'
import { H3 } from './texts'

type SectionId = string | number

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

// Sections read it for themselves, so that closing one draws no other item again.
const ClosedSections = createContext(NONE)

const useIsClosed = ({ id }: Section) => {
  const closed = useContext(ClosedSections)
  return id ? closed.includes(id) : false
}

const closingAnimation = {
  duration: 400,
  update: {
    type: LayoutAnimation.Types.spring,
    property: LayoutAnimation.Properties.scaleY,
    springDamping: 0.85,
  },
}

const useSectionsClosed = (initial: readonly SectionId[]) => {
  const [sectionsClosed, setSectionsClosed] = useState(initial)
  return {
    sectionsClosed,
    toggleSectionClosed: (id: SectionId) => {
      LayoutAnimation.configureNext(closingAnimation)
      setSectionsClosed((closed) => (closed.includes(id) ? closed.filter((other) => other !== id) : [...closed, id]))
    },
    resetSectionsClosed: () => setSectionsClosed((closed) => (closed.length > 0 ? initial : closed)),
  }
}

/** Items of a closed section stay mounted: what was typed in them is still there when it opens. */
const SectionItem = ({ section, children }: { section: Section; children: ReactNode }) => {
  const { applyStyle } = useTheme()
  return <View style={applyStyle(useIsClosed(section) ? 'hidden' : 'overflow-hidden')}>{children}</View>
}

interface SectionHeaderProps extends Pick<AnimatedSectionListProps, 'titleType' | 'titleSeparator' | 'titleStyle'> {
  section: Section
  toggle: (id: SectionId) => void
}

const SectionHeader = ({ section, toggle, titleType = 'default', titleSeparator, titleStyle }: SectionHeaderProps) => {
  const { applyStyle, getColor, getSize } = useTheme()
  const iconLabel = useIconLabel()
  const isClosed = useIsClosed(section)
  const { id, title, subtitle, renderIcon, renderIconColor, renderIconOnPress, sectionToggleEnabled } = section
  if (!title && !renderIcon) return null

  const iconSize = getSize('text-2xl')
  const iconLook = {
    color: getColor(renderIconColor ?? 'text-grayscale-50'),
    size: iconSize,
    style: applyStyle('ml-3'),
  }
  const icon = typeof renderIcon === 'string' ? <Icon {...iconLook} name={renderIcon} /> : renderIcon
  const iconButton = renderIconOnPress && typeof renderIcon === 'string' && (
    <Icon {...iconLook} accessibilityLabel={iconLabel(renderIcon)} name={renderIcon} onPress={renderIconOnPress} />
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
        onPress={sectionToggleEnabled ? () => id && toggle(id) : undefined}
      >
        <View style={applyStyle('flex-1')}>
          {typeof title === 'string' ? (
            <H3 numberOfLines={1} testID="section-title-text">
              {title}
            </H3>
          ) : (
            title
          )}
          {title && subtitle}
        </View>
        {sectionToggleEnabled && <Icon name={isClosed ? 'chevron-down' : 'chevron-up'} size={iconSize} />}
        {!iconButton && icon}
      </PressableRow>
      {titleSeparator && <Divider />}
    </>
  )
}

const AnimatedList = Animated.createAnimatedComponent(SectionList<unknown, Section>)

/** The list of a screen, in sections that can be closed. */
export const AnimatedSectionList = memo(function AnimatedSectionList({
  sections,
  refreshing = false,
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
  const { applyStyle, getColor } = useTheme()
  const { sectionsClosed, toggleSectionClosed, resetSectionsClosed } = useSectionsClosed(initialSectionsClosed)

  const resettingSections = disableReset ? null : sections
  const [lastSections, setLastSections] = useState(resettingSections)
  if (resettingSections !== lastSections) {
    setLastSections(resettingSections)
    if (resettingSections) resetSectionsClosed()
  }

  const closableSections = useMemo(
    () =>
      sections.map((section) => {
        if (!section.renderItem) return section
        // The list draws a section's `renderItem` by itself, past the list's own.
        const { renderItem, ...rest } = section
        const closable: typeof renderItem = (info) => <SectionItem section={section}>{renderItem(info)}</SectionItem>
        return section.renderSection ? rest : { ...rest, renderItem: closable }
      }),
    [sections],
  )

  return (
    <ClosedSections value={sectionsClosed}>
      <AnimatedList
        contentContainerStyle={[!refreshing && applyStyle('flex-grow pb-4'), contentContainerStyle]}
        indicatorStyle="white"
        initialNumToRender={3}
        keyExtractor={(_item, index) => String(index)}
        refreshControl={
          onRefresh ? (
            <RefreshControl
              colors={[getColor('text-grayscale-800')]}
              progressBackgroundColor={getColor('bg-grayscale-50')}
              refreshing={refreshing ?? false}
              tintColor={getColor('text-grayscale-50')}
              title={refreshText}
              titleColor={getColor('text-grayscale-400')}
              onRefresh={() => {
                resetSectionsClosed()
                onRefresh()
              }}
            />
          ) : undefined
        }
        renderItem={({ item, section }) =>
          section.renderSection ? (
            <SectionItem section={section}>
              {section.renderSection(item, section)}
              {sectionSeparator && <Divider />}
            </SectionItem>
          ) : null
        }
        renderSectionHeader={({ section }) => (
          <SectionHeader
            section={section}
            titleSeparator={titleSeparator}
            titleStyle={titleStyle}
            titleType={titleType}
            toggle={toggleSectionClosed}
          />
        )}
        scrollEventThrottle={16}
        sections={closableSections}
        stickySectionHeadersEnabled
        {...list}
      />
    </ClosedSections>
  )
})
