/*
 * Shows the way from the root down to the current level, as a row of crumbs that scrolls sideways.
 * The trail belongs to the parent: a press only hands back a shortened one, and the new crumbs
 * come with the next render. Whenever the row's content changes its width, it scrolls to the end,
 * so that the current level is in view.
 */
import { type ComponentRef, Fragment, useEffect, useRef } from 'react'
import { ScrollView, View } from 'react-native'

import { H4, Icon, type IconName, Touchable } from '@/components'
import { type Diagnosis, useTranslation } from '@/i18n'
import { styled, useTheme } from '@/theme'

import { diagnosisText } from '../diagnosisTree'

interface BreadcrumbsProps {
  rootTitle: string
  rootIcon: IconName
  /** The diagnoses from the root down to the level that is shown. */
  trail: readonly Diagnosis[]
  /** A press on a crumb leads back to it. */
  setTrail: (trail: readonly Diagnosis[]) => void
}

/** Milliseconds in which the list takes its new width. */
const LAYOUT_TIME = 100

const Line = styled(View, 'w-[1px] my-2 bg-accent-600')

/**
 * Below the root, a home button stands outside the scrolling row, so it stays in reach however
 * long the trail is. A crumb keeps the trail up to and including itself: in a trail of three, a
 * press on the second (depth 1) leaves `slice(0, 2)`, the first two.
 */
export const Breadcrumbs = ({ rootTitle, rootIcon, trail, setTrail }: BreadcrumbsProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const crumbs = useRef<ComponentRef<typeof ScrollView>>(null)
  const scrolling = useRef<ReturnType<typeof setTimeout>>(undefined)
  // A timer that is still waiting when the crumbs go away is dropped.
  useEffect(() => () => clearTimeout(scrolling.current), [])

  const showLast = () => {
    // Several changes of width in a row restart the wait, so there is one scroll after the last of
    // them.
    clearTimeout(scrolling.current)
    scrolling.current = setTimeout(() => crumbs.current?.scrollToEnd(), LAYOUT_TIME)
  }
  return (
    <View style={applyStyle('flex-row')}>
      {trail.length > 0 && (
        <>
          <Breadcrumb isActive icon="home" label={rootTitle} onPress={() => setTrail([])} />
          <Line />
        </>
      )}
      <ScrollView
        horizontal
        ref={crumbs}
        contentContainerStyle={applyStyle('pr-4')}
        keyboardShouldPersistTaps="handled"
        showsHorizontalScrollIndicator={false}
        onContentSizeChange={showLast}
      >
        <Breadcrumb icon={rootIcon} isActive={trail.length === 0} name={rootTitle} onPress={() => setTrail([])} />
        {trail.map((diagnosis, depth) => (
          // oxlint-disable-next-line react/no-array-index-key -- a trail can hold one code twice
          <Fragment key={depth}>
            <Line />
            <Breadcrumb
              isActive={depth === trail.length - 1}
              name={diagnosisText(diagnosis, t)}
              onPress={() => setTrail(trail.slice(0, depth + 1))}
            />
          </Fragment>
        ))}
      </ScrollView>
    </View>
  )
}

interface BreadcrumbProps {
  /**
   * The text of the crumb. The home button has none and shows its icon alone.
   */
  name?: string
  /** For screen readers, where there is no name. */
  label?: string
  icon?: IconName
  /**
   * Bright for the current level, dimmed for those above it. The home button is bright too.
   */
  isActive: boolean
  onPress: () => void
}

const Breadcrumb = ({ name, label, icon, isActive, onPress }: BreadcrumbProps) => {
  const { applyStyle, getColor, getSize } = useTheme()
  // The icon takes this colour in both states, the name only when it is dimmed.
  const color = isActive ? 'text-grayscale-50' : 'text-accent-200'
  return (
    <Touchable
      aria-label={label}
      style={applyStyle('min-h-11 max-w-[250px] flex-row items-center gap-2 px-4')}
      onPress={onPress}
    >
      {icon && <Icon color={getColor(color)} name={icon} size={getSize('w-5')} />}
      {name !== undefined && (
        <H4 numberOfLines={2} role="none" style={applyStyle(`flex-shrink text-sm leading-5 ${isActive ? '' : color}`)}>
          {name}
        </H4>
      )}
    </Touchable>
  )
}
