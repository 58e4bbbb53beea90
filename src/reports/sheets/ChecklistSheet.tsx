import { observer } from 'mobx-react-lite'
import { type ReactNode, type RefObject, useMemo } from 'react'
import { View } from 'react-native'

import {
  AnimatedSectionList,
  Body,
  type BottomSheetModal,
  Button,
  CheckboxMark,
  Divider,
  EmptyList,
  SearchBar,
  TallSheet,
  Touchable,
  useFound,
  useIsLow,
} from '@/components'
import { useTranslation } from '@/i18n'
import { useOffline } from '@/offline'
import { useTheme } from '@/theme'

import type { Checklist, ChecklistItem } from './Checklist'
import { ForOnline } from './ForOnline'

interface ChecklistSheetProps {
  bottomSheetRef: RefObject<BottomSheetModal | null>
  title: string
  searchPlaceholder: string
  checklist: Checklist
  /** Called with the sheet still open; it closes by itself. */
  onApply: () => void
  canApply: boolean
  /** Stands above the list. */
  notice?: ReactNode
  /** Stands below an item that is ticked. */
  detailOf?: ((item: ChecklistItem) => ReactNode) | undefined
}

/** A high sheet with a list of things to tick. The ticks stay when it closes, and count once they are applied. */
export const ChecklistSheet = observer(
  ({ bottomSheetRef, title, searchPlaceholder, checklist, ...content }: ChecklistSheetProps) => {
    const { applyStyle } = useTheme()
    const { isOfflineMode } = useOffline()
    return (
      <TallSheet
        bottomSheetRef={bottomSheetRef}
        subHeader={
          <View style={applyStyle(isOfflineMode ? 'hidden' : 'px-4 pb-4')}>
            <SearchBar
              handleClear={() => checklist.searchFor('')}
              placeholder={searchPlaceholder}
              onChangeText={(text) => checklist.searchFor(text)}
            />
          </View>
        }
        title={title}
        onDismiss={() => checklist.searchFor('')}
      >
        <ForOnline isTall>
          <Content checklist={checklist} close={() => bottomSheetRef.current?.close()} {...content} />
        </ForOnline>
      </TallSheet>
    )
  },
)

interface ContentProps extends Pick<ChecklistSheetProps, 'checklist' | 'onApply' | 'canApply' | 'notice' | 'detailOf'> {
  close: () => void
}

const Content = observer(({ checklist, onApply, canApply, notice, detailOf, close }: ContentProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { sections: listed } = checklist
  const sections = useMemo(
    () =>
      listed.map(({ title, items }, index) => ({
        id: index + 1,
        title,
        data: items,
        sectionToggleEnabled: true,
        renderSection: (item: ChecklistItem) => <Row checklist={checklist} detailOf={detailOf} item={item} />,
      })),
    [checklist, detailOf, listed],
  )
  useFound(checklist.search, sections.flatMap(({ data }) => data).length)
  const apply = () => {
    close()
    onApply()
  }
  const isLow = useIsLow()
  const head = (
    <>
      <Divider />
      <AllRow checklist={checklist} />
      <Divider />
      {notice}
    </>
  )
  return (
    <View style={applyStyle('flex-1')}>
      {/* Where there is little room, it scrolls away with the list. */}
      {!isLow && head}
      <View style={applyStyle('flex-1 px-2')}>
        <AnimatedSectionList
          ListFooterComponent={
            sections.every(({ data }) => data.length === 0) ? <EmptyList search={checklist.search} /> : undefined
          }
          ListHeaderComponent={isLow ? head : undefined}
          // A search shows what it finds, in closed sections too.
          disableReset={checklist.search === ''}
          initialNumToRender={20}
          sections={sections}
          stickySectionHeadersEnabled={!isLow}
          titleType="alternate"
        />
      </View>
      <View style={applyStyle('p-4')}>
        <Button disabled={!canApply} onPress={apply}>
          {t('screens.create-report.apply-selected', { count: checklist.tickedItems.length })}
        </Button>
      </View>
    </View>
  )
})

const AllRow = observer(({ checklist }: { checklist: Checklist }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  return (
    <View style={applyStyle('flex-row flex-wrap items-center justify-between gap-x-4 px-4')}>
      <Touchable
        aria-checked={checklist.isAllListedTicked}
        role="checkbox"
        style={applyStyle('flex-row items-center gap-3 min-h-11')}
        onPress={() => checklist.toggleAll()}
      >
        <CheckboxMark checked={checklist.isAllListedTicked} />
        <Body>{t('screens.create-report.select-all')}</Body>
      </Touchable>
      <Touchable style={applyStyle('flex-shrink justify-center min-h-11')} onPress={() => checklist.untickAll()}>
        <Body style={applyStyle('text-right')}>
          {t('screens.create-report.unselect-all', { count: checklist.listedTickCount })}
        </Body>
      </Touchable>
    </View>
  )
})

type RowProps = Pick<ChecklistSheetProps, 'checklist' | 'detailOf'> & { item: ChecklistItem }

/** Follows the ticks by itself, so that a press draws one row. */
const Row = observer(({ checklist, detailOf, item }: RowProps) => {
  const { applyStyle } = useTheme()
  const isTicked = checklist.isTicked(item.id)
  return (
    <>
      <Touchable
        aria-checked={isTicked}
        role="checkbox"
        style={applyStyle('flex-row items-center gap-3 min-h-11 px-2')}
        onPress={() => checklist.toggle(item.id)}
      >
        <CheckboxMark checked={isTicked} />
        <Body style={applyStyle('flex-1')}>{item.name}</Body>
      </Touchable>
      {isTicked && detailOf?.(item)}
      <Divider />
    </>
  )
})
