/*
 * Lets users choose and sort their home widgets in one draggable list, and stores the order only
 * when they press save. The offered widgets are filtered by permission and search, then
 * WidgetEditor lays them out as rows around a separator. Presses and drags change the editor,
 * which keeps the ids that the filter hides. Saving writes the editor's active ids to the account
 * settings, and the button is enabled while the two differ.
 */
import { compareStructural } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { View } from 'react-native'
import Animated, { useAnimatedRef } from 'react-native-reanimated'

import {
  AnimatedDraggableFlatList,
  Body,
  Button,
  CATEGORY_ICONS,
  closesKeyboard,
  Divider,
  type DraggableRow,
  EmptyList,
  firstPress,
  H3,
  type IconName,
  ScreenContainer,
  SearchBar,
  SimpleListItem,
  Subtitle,
  useFound,
  useNotice,
  useSearchText,
} from '@/components'
import { matcherOf, type TranslationKey, useTranslation } from '@/i18n'
import { type ScreenProps, useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'
import { useUser } from '@/session'
import { useSettings, useWidgets, type WidgetId } from '@/settings'
import { useTheme } from '@/theme'

import { DraggableItem } from './editing/DraggableItem'
import { type EditorRow, WidgetEditor } from '../WidgetEditor'

interface OfferedWidget {
  title: TranslationKey
  icon: IconName
  /** Where its rows are chosen. */
  editor?: 'EditFavoriteEvents' | 'EditFavoriteDashboards'
}

/** A kiosk shows its forms anyway. */
const OFFERED: Readonly<Record<Exclude<WidgetId, 'kioskEvents'>, OfferedWidget>> = {
  favoriteEvents: {
    title: 'screens.edit-widgets.widgets.favorite-events',
    icon: CATEGORY_ICONS.event,
    editor: 'EditFavoriteEvents',
  },
  favoriteDashboards: {
    title: 'screens.edit-widgets.widgets.favorite-dashboards',
    icon: CATEGORY_ICONS.dashboard,
    editor: 'EditFavoriteDashboards',
  },
  reports: { title: 'screens.edit-widgets.widgets.reports', icon: CATEGORY_ICONS.report },
  currentGroup: { title: 'screens.edit-widgets.widgets.current-group', icon: CATEGORY_ICONS.folder },
}

const NO_WIDGETS: readonly string[] = []

/** Milliseconds. */
const NOTICE_TIME = 5000

/** Where users choose the widgets of their home screen. */
export const EditWidgetsScreen = observer((_props: ScreenProps<'EditWidgets'>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { setSetting, settings } = useSettings()
  const { maySee } = useWidgets()
  // Only a missing setting falls back to no widgets. A stored empty list is a choice and stays as
  // it is.
  const stored = settings.account.activeWidgets ?? NO_WIDGETS
  // Made once, from the setting at the first render. Later changes of the setting don't reach the
  // editor, so unsaved edits survive a render.
  const [editor] = useState(() => new WidgetEditor(stored))
  const [search, searchFor] = useSearchText('EditWidgets')
  const { notice, show } = useNotice(NOTICE_TIME)
  // Shared by the scroll view and the draggable list inside it, which has to know what scrolls
  // around it.
  const scroll = useAnimatedRef<Animated.ScrollView>()

  const matches = matcherOf(search)
  // The search runs over the translated titles, not the ids. Both conditions only hide rows: the
  // editor still holds the ids, so saving during a search loses none.
  const shown = Object.entries(OFFERED)
    .filter(([id, { title }]) => maySee(id) && matches(t(title)))
    .map(([id, widget]) => Object.assign({ id }, widget))
  useFound(search, shown.length)
  // Order counts: reports, currentGroup differs from currentGroup, reports. As the editor drops
  // duplicates, a setting that has some counts as changed from the start.
  const isChanged = !compareStructural(editor.active, stored)
  const save = () => {
    // Passes a new array, so that the setting doesn't share the editor's own. The editor isn't
    // reset: after a failure the edits are still there for another try.
    if (setSetting('activeWidgets', [...new Set(editor.active)]))
      show(t('screens.edit-widgets.updated-widgets'), 'success')
    else show(t('errors.not-saved'))
  }

  return (
    <>
      <ScreenContainer contentStyle={applyStyle('p-4')} screenName={t('screens.edit-widgets.title')} showBackButton>
        <Animated.ScrollView ref={scroll} keyboardShouldPersistTaps="handled" {...closesKeyboard}>
          <Subtitle style={applyStyle('mb-4')}>{t('screens.edit-widgets.description')}</Subtitle>
          <SearchBar
            handleClear={() => searchFor('')}
            placeholder={t('screens.edit-widgets.search-text')}
            value={search}
            onChangeText={searchFor}
          />
          <H3 style={applyStyle('mt-4 mb-3')}>{t('screens.edit-widgets.active')}</H3>
          <AnimatedDraggableFlatList
            data={editor.rowsOf(shown, search !== '')}
            keyExtractor={(row) => ('widget' in row ? row.widget.id : row.status)}
            renderItem={({ item, drag, isActive }) => (
              <Row drag={drag} editor={editor} isActive={isActive} row={item} />
            )}
            scrollableRef={scroll}
            testID="widgets-list"
            onDragEnd={(drop) => editor.drop(drop)}
          />
          {shown.length === 0 && <EmptyList search={search} />}
          <Button
            disabled={!isChanged}
            style={applyStyle('mt-4')}
            testID="save-button"
            type={isChanged ? 'default' : 'disabled'}
            onPress={save}
          >
            {t('screens.edit-widgets.save')}
          </Button>
        </Animated.ScrollView>
      </ScreenContainer>
      {notice}
    </>
  )
})

interface RowProps extends Pick<DraggableRow<unknown>, 'drag' | 'isActive'> {
  /**
   * Includes the rows without a widget, so the status has to be checked before `widget` is read.
   */
  row: EditorRow<OfferedWidget & { id: string }>
  editor: WidgetEditor
}

const Row = observer(({ row, editor, drag, isActive }: RowProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { isOfflineMode } = useOffline()
  // Guards only the way to the screens where favourites are chosen. Adding, removing and dragging
  // widgets here don't depend on it.
  const canEdit = useUser().hasPermission('Account Write') && !isOfflineMode
  switch (row.status) {
    // Active and inactive widgets share one list so that a row can be dragged across. The heading
    // of the second part must therefore be a row itself, and drop compares positions with it.
    case 'separator':
      return (
        <View style={applyStyle('gap-3 pt-2 pb-3')}>
          <Divider />
          <H3>{t('screens.edit-widgets.inactive')}</H3>
        </View>
      )
    // Comes when the editor has no active ids at all and nobody is searching, not when the active
    // ones are merely hidden.
    case 'emptyActiveList':
      return (
        <SimpleListItem
          leftIconName="plus"
          style={applyStyle('mb-2')}
          title={t('screens.edit-widgets.empty-active')}
          type="message"
        />
      )
    case 'emptyInactiveList':
      return <Body>{t('screens.edit-widgets.empty-inactive')}</Body>
    // Only active and inactive are left here, which is what lets TypeScript know that the row has
    // a widget.
    default: {
      // The widget's own `editor` is the name of a route. It is renamed because `editor` already
      // stands for the WidgetEditor, which the presses below need.
      const { id, title, icon, editor: route } = row.widget
      return (
        <DraggableItem
          aria-selected={row.status === 'active'}
          drag={drag}
          isActive={isActive}
          leftIconName={icon}
          rightButtonText={t('screens.edit-widgets.edit')}
          testID={`${row.status}-widget--${id}`}
          title={t(title)}
          onPress={row.status === 'active' ? firstPress(() => editor.remove(id)) : () => editor.add(id)}
          onRightButtonPress={canEdit && route ? () => navigation.navigate(route) : undefined}
        />
      )
    }
  }
})
