/*
 * Draws a row of buttons that scrolls sideways: home first, then the crumbs, each with a line
 * before it. A crumb hands its id to onOpen. Without crumbs, home stands alone.
 */
import { useRef } from 'react'
import { ScrollView, type ScrollViewInstance, View } from 'react-native'

import { Body, Icon, Touchable } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import type { GroupCrumb } from '../../groupLevels'

interface BreadcrumbProps {
  /**
   * Ordered from the top down, since the last one gets the outlined folder. The ids serve as keys,
   * so none may occur twice.
   */
  crumbs: readonly GroupCrumb[]
  onOpenTop: () => void
  onOpen: (groupId: number) => void
}

/** The way from the top of the tree down to the group on view, whose end is kept in sight. */
export const Breadcrumb = ({ crumbs, onOpenTop, onOpen }: BreadcrumbProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // Scrolled to its end when the size of the content changes. By then a new crumb has been laid
  // out; scrolling any earlier would stop at the old end.
  const bar = useRef<ScrollViewInstance>(null)
  const step = applyStyle('flex-row items-center gap-2 min-h-11 px-3')
  return (
    <ScrollView
      horizontal
      ref={bar}
      contentContainerStyle={applyStyle('items-center')}
      keyboardShouldPersistTaps="handled"
      showsHorizontalScrollIndicator={false}
      style={applyStyle('flex-grow-0')}
      onContentSizeChange={() => bar.current?.scrollToEnd({ animated: false })}
    >
      <Touchable aria-label={t('navigation.tab.home')} style={step} onPress={onOpenTop}>
        <Icon name="home" />
      </Touchable>
      {crumbs.map(({ id, name }, index) => (
        <View key={id} style={applyStyle('flex-row items-center')}>
          <View style={applyStyle('w-[1px] h-5 bg-accent-500')} />
          <Touchable style={step} onPress={() => onOpen(id)}>
            <Icon name={index === crumbs.length - 1 ? 'folder-outline' : 'folder'} />
            <Body numberOfLines={1}>{name}</Body>
          </Touchable>
        </View>
      ))}
    </ScrollView>
  )
}
