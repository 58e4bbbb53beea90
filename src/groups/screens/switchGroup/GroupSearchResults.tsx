/*
 * Shows what a search found, in a panel above the level. rowsOf flattens groups and athletes into
 * one list for FlashList, and ResultRow draws either kind. A press on a row hands on the id of its
 * group. An empty result gives a message instead, which depends on whether the search failed.
 */
import { FlashList } from '@shopify/flash-list'
import { useEffect, useMemo } from 'react'
import { Pressable, type StyleProp, View, type ViewStyle } from 'react-native'

import { announce, Avatar, Body, Divider, H4, Icon, Touchable } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import type { FoundGroup } from '../../GroupBrowser'

interface GroupSearchResultsProps {
  /**
   * Null means that there is no search to show, so nothing is drawn. An empty list still opens the
   * panel.
   */
  results: readonly FoundGroup[] | null
  /** There are none because the search wasn't done. */
  hasFailed: boolean
  handleGroupNavigation: (groupId: number) => void
  /** Called by a press beside the results. */
  closeModal: () => void
  style?: StyleProp<ViewStyle>
}

/**
 * A row without an athlete is the group's own. isLast puts a divider after the group: with two
 * athletes found it has three rows and the third is last, with none its only row is.
 */
type Row = Pick<FoundGroup, 'group'> & { athlete?: FoundGroup['athletes'][number]; isLast: boolean }

/** Each group, followed by those of its athletes who were found. */
const rowsOf = (results: readonly FoundGroup[]): Row[] =>
  results.flatMap(({ group, athletes }) => [
    { group, isLast: athletes.length === 0 },
    ...athletes.map((athlete, index) => ({ group, athlete, isLast: index === athletes.length - 1 })),
  ])

/**
 * Lies over the level on view, and leaves the search field free: whoever types on sees better results. An athlete leads
 * to their group.
 */
export const GroupSearchResults = ({
  results,
  hasFailed,
  handleGroupNavigation,
  closeModal,
  style,
}: GroupSearchResultsProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // The rows stay the same object until the results change, so another render does not announce
  // them again. Null counts as empty here because hooks must run before the early return below, in
  // the same order at each render.
  const rows = useMemo(() => rowsOf(results ?? []), [results])
  useEffect(() => {
    // Groups and athletes count alike: two groups with three athletes are announced as 5. An empty
    // result is left to the message, which has the role of a status.
    if (rows.length > 0) announce(t('components.switch-group-sheet.found', { count: rows.length }))
  }, [rows, t])
  if (!results) return null
  return (
    <View style={applyStyle('absolute inset-0 z-10 bg-accent-700')}>
      <Pressable accessible={false} tabIndex={-1} style={applyStyle('absolute inset-0')} onPress={closeModal} />
      <View style={[applyStyle('max-h-80 overflow-hidden rounded-lg bg-accent-900'), style]}>
        {results.length === 0 ? (
          <Body role="status" style={applyStyle('p-4')}>
            {t(hasFailed ? 'errors.list-not-loaded' : 'components.switch-group-sheet.no-results')}
          </Body>
        ) : (
          <FlashList
            data={rows}
            keyExtractor={({ group, athlete }) => `${group.id} ${athlete?.id ?? ''}`}
            keyboardShouldPersistTaps="handled"
            renderItem={({ item }) => <ResultRow row={item} onPress={handleGroupNavigation} />}
          />
        )}
      </View>
    </View>
  )
}

/**
 * An athlete found in two groups has two rows, each of which opens its own group. That is why the
 * keys of the list join both ids.
 */
const ResultRow = ({ row: { group, athlete, isLast }, onPress }: { row: Row; onPress: (groupId: number) => void }) => {
  const { applyStyle, getSize } = useTheme()
  const name = athlete ? `${athlete.firstname} ${athlete.lastname}` : group.name
  const Text = athlete ? Body : H4
  return (
    <>
      <Touchable
        style={applyStyle(`flex-row items-center gap-3 min-h-11 px-4 py-2 ${athlete ? 'pl-8' : ''}`)}
        onPress={() => onPress(group.id)}
      >
        {athlete ? (
          <Avatar key={athlete.id} avatarId={Number(athlete.avatarId) || undefined} size={getSize('w-5')} />
        ) : (
          <Icon name="folder" />
        )}
        <Text numberOfLines={1} style={applyStyle('flex-1')}>
          {name}
        </Text>
      </Touchable>
      {isLast && <Divider />}
    </>
  )
}
