/*
 * Lets users choose, sort and save favourites of either kind, with the texts picked by `kind`.
 * What is offered is filtered by the search and split by FavoritesEditor into favourites, which
 * can be dragged, and the others, which can be added. Presses and drags change only the editor,
 * and the button at the foot sends its list to the server. Without the permission to write, a
 * message replaces both the lists and the button.
 */
import { observer } from 'mobx-react-lite'
import { type ReactNode, useState } from 'react'
import { type SectionList, View } from 'react-native'
import { useAnimatedRef } from 'react-native-reanimated'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import {
  AnimatedDraggableFlatList,
  AnimatedSectionList,
  Body,
  Button,
  Column,
  Divider,
  EmptyList,
  FailedFetch,
  firstPress,
  ScreenContainer,
  SearchBar,
  type Section,
  SimpleListItem,
  useFound,
  useNotice,
  useSearchText,
} from '@/components'
import { matcherOf, useTranslation } from '@/i18n'
import { useOffline } from '@/offline'
import { useUser } from '@/session'
import { useTheme } from '@/theme'

import { FavoritesEditor, type FavoritesOnServer } from '../../FavoritesEditor'
import { DraggableItem } from './DraggableItem'

export interface Favorite {
  id: number
  /** As the user reads it. */
  name: string
}

interface EditFavoritesProps {
  /** Names the texts. */
  kind: 'events' | 'dashboards'
  searchScreen: string
  /** All that can be a favourite, by name. */
  offered: readonly Favorite[]
  /**
   * How the fetching of `offered` stands. It has nothing to do with saving, whose failures come
   * from the user store.
   */
  list: { isRefreshing: boolean; failure: unknown; refresh: () => void }
  server: FavoritesOnServer
  /**
   * Called at each press on one of the others, before the editor changes and long before anything
   * is saved.
   */
  onAdd?: () => void
}

/** Milliseconds. */
const NOTICE_TIME = 5000

/** Where users choose and sort the favourites of their home screen. */
export const EditFavorites = observer(({ kind, searchScreen, offered, list, server, onAdd }: EditFavoritesProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const user = useUser()
  const canEdit = user.hasPermission('Account Write')
  // Keeps the `server` of the first render, although callers pass a new object each time. Its
  // functions must therefore look up the current data when they are called.
  const [editor] = useState(() => new FavoritesEditor(server))
  const [search, searchFor] = useSearchText(searchScreen)
  const { notice, show, showFailure } = useNotice(NOTICE_TIME)
  // Belongs to the outer section list and is passed to the draggable list within it, which has to
  // know what scrolls around it.
  const scroll = useAnimatedRef<SectionList<unknown, Section>>()

  const matches = matcherOf(search)
  // The search hides favourites but doesn't take them out of the editor. With 5, 8, 9 chosen and 8
  // hidden, dragging 5 under 9 gives 8, 9, 5.
  const { favorites, others } = editor.split(offered.filter(({ name }) => matches(name)))
  // Says only that no favourite is on view. The editor may still hold some that the search hides
  // or that haven't been fetched.
  const isEmpty = favorites.length === 0
  useFound(search, favorites.length + others.length)
  // Before there is a list, nobody knows whether there are favourites.
  const saysEmpty = isEmpty && search === '' && !list.isRefreshing && !list.failure

  const add = (id: number) => {
    onAdd?.()
    editor.add(id)
  }
  // A failed save leaves the edits alone, so the button can be pressed again. The store's own
  // failure is passed along with a general text.
  const saveChanges = async () => {
    if (await editor.save()) show(t(`screens.edit-favorite-${kind}.updated-favorites`), 'success')
    else showFailure(user.favoritesFailure, t('errors.not-saved'))
  }

  // The two sections are built differently. The first has the whole array of favourites as its
  // single item, as dragging needs one list of its own, while the second has an item for each row.
  // An empty array inside the first still draws the message, and no item at all draws nothing,
  // which is the case during a search, a refresh or after a failure.
  const sections: Section[] = [
    {
      title: t(`screens.edit-favorite-${kind}.favorited`),
      data: isEmpty && !saysEmpty ? [] : [favorites],
      // Takes no item, since the only one is `favorites` itself, which is in reach here.
      renderSection: () => (
        <View style={applyStyle('px-4')}>
          {isEmpty ? (
            <SimpleListItem
              leftIconName="plus"
              style={applyStyle('mb-2')}
              title={t(`screens.edit-favorite-${kind}.no-favorited`)}
              type="message"
            />
          ) : (
            <AnimatedDraggableFlatList
              data={favorites}
              keyExtractor={({ id }) => String(id)}
              renderItem={({ item, drag, isActive }) => (
                <DraggableItem
                  aria-selected
                  drag={drag}
                  isActive={isActive}
                  leftIconName="minus-circle"
                  numberOfLines={1}
                  title={item.name}
                  onPress={firstPress(() => editor.remove(item.id))}
                />
              )}
              scrollableRef={scroll}
              onDragEnd={(drop) => editor.drop(drop)}
            />
          )}
          <Divider style={applyStyle('mt-2')} />
        </View>
      ),
    },
    {
      title: t(`screens.edit-favorite-${kind}.more`),
      data: others,
      renderSection: ({ id, name }: Favorite) => (
        <SimpleListItem
          aria-selected={false}
          leftIconName="plus-circle"
          numberOfLines={1}
          style={applyStyle('mx-4 mb-2')}
          title={name}
          onPress={() => add(id)}
        />
      ),
    },
  ]

  return (
    <ScreenContainer
      description={t(`screens.edit-favorite-${kind}.description`)}
      screenName={t(`screens.edit-favorite-${kind}.title`)}
      showBackButton
      subHeader={
        <SearchBar
          handleClear={() => searchFor('')}
          placeholder={t(`screens.edit-favorite-${kind}.search-text`)}
          value={search}
          onChangeText={searchFor}
        />
      }
    >
      {canEdit ? (
        <AnimatedSectionList
          ref={scroll}
          ListFooterComponent={isEmpty && others.length === 0 ? <EmptyList search={search} /> : undefined}
          ListHeaderComponent={
            list.failure ? (
              <FailedFetch failure={list.failure} hasFormer={offered.length > 0} onTryAgain={list.refresh} />
            ) : undefined
          }
          refreshing={list.isRefreshing}
          sections={sections}
          stickySectionHeadersEnabled={false}
          windowSize={5}
          onRefresh={list.refresh}
        />
      ) : (
        <View style={applyStyle('flex-1 items-center justify-center p-4')}>
          <Body style={applyStyle('text-center')}>{t(`screens.edit-favorite-${kind}.permission-denied`)}</Body>
        </View>
      )}
      {canEdit && (
        <Foot editor={editor} notice={notice} text={t(`screens.edit-favorite-${kind}.save`)} onSave={saveChanges} />
      )}
    </ScreenContainer>
  )
})

interface FootProps {
  editor: FavoritesEditor
  text: string
  notice: ReactNode
  /**
   * The function given here is asynchronous and nobody waits for it. That a save is under way
   * shows in the editor's isSaving instead.
   */
  onSave: () => void
}

/**
 * An observer of its own, and the one place here that reads isChanged and isSaving, so a save that
 * starts or ends needn't render the lists again for that.
 */
const Foot = observer(({ editor, text, notice, onSave }: FootProps) => {
  const { applyStyle } = useTheme()
  // The larger of the two counts, not their sum: an inset of 34 gives 34, and none gives 16.
  const { bottom } = useSafeAreaInsets()
  // Being offline blocks only the saving. Favourites can still be added, removed and dragged, and
  // the edits wait in the editor.
  const { isOfflineMode } = useOffline()
  return (
    <View>
      {/* It rises from here over the list, and leaves the button free for another try. */}
      <View>{notice}</View>
      <Column style={[applyStyle('px-4 pt-4'), { paddingBottom: Math.max(bottom, 16) }]}>
        <Button
          disabled={!editor.isChanged || editor.isSaving || isOfflineMode}
          type={editor.isChanged ? 'default' : 'disabled'}
          onPress={onSave}
        >
          {text}
        </Button>
      </Column>
    </View>
  )
})
