import { observer } from 'mobx-react-lite'
import { type ComponentProps, memo, type RefObject, useMemo, useRef, useState } from 'react'
import { FlatList, type ListRenderItem, type ScrollViewProps, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import { Divider, H3, KeyboardAwareScrollView } from '@/components'
import { useTheme } from '@/theme'

import {
  type ItemRow,
  isTableItem,
  type ItemLocation,
  type SectionEntry,
  type SectionRow,
  ShownSections,
} from '../../items'
import type { ReadyForm } from '../../open'
import { EntryHeader } from './EntryHeader'
import { Field } from './Field'
import { FormInstructions } from './FormInstructions'
import { useFormRenderer } from './FormRendererProvider'
import { StoredTable } from './StoredTable'
import { SubmitButton } from './SubmitButton'

type FormListProps = Partial<ComponentProps<typeof FlatList<SectionRow>>> & { ready: ReadyForm }

const CARD = 'px-4 bg-accent-700'

const SectionTop = ({ section: { name, instructions, data } }: { section: SectionEntry }) => {
  const { applyStyle } = useTheme()
  return (
    <View style={applyStyle(`${CARD} pt-4 rounded-t-lg`)}>
      {name !== '' && <H3 style={applyStyle('mb-2')}>{name}</H3>}
      {instructions && <FormInstructions instructions={instructions} />}
      {data.length > 0 && (name !== '' || instructions) && <Divider style={applyStyle('mb-2')} />}
    </View>
  )
}

const SectionBottom = () => {
  const { applyStyle } = useTheme()
  return <View style={applyStyle('h-4 mb-4 rounded-b-lg bg-accent-700')} />
}

const Row = memo(function Row({ row }: { row: SectionRow }) {
  if (row.kind === 'item') return <ItemOfSection row={row} />
  return row.kind === 'top' ? <SectionTop section={row.section} /> : <SectionBottom />
})

const ItemOfSection = ({ row: { item, sectionIndex, itemIndex } }: { row: ItemRow }) => {
  const { applyStyle } = useTheme()
  const location = useMemo(() => ({ sectionIndex, itemIndex }), [itemIndex, sectionIndex])
  if (isTableItem(item)) {
    return (
      <View style={applyStyle(CARD)}>
        <StoredTable fields={item.fields} />
      </View>
    )
  }
  const { key, ...field } = item
  return (
    <View style={applyStyle(CARD)}>
      <Field {...field} key={key} location={location} />
    </View>
  )
}

const renderRow: ListRenderItem<SectionRow> = ({ item }) => <Row row={item} />
const renderScroll = (props: ScrollViewProps) => <KeyboardAwareScrollView {...props} />

/** An open form as one long list, of which only what is near the screen is drawn. */
export const FormList = observer(({ ready, contentContainerStyle, ...settings }: FormListProps) => {
  const { applyStyle } = useTheme()
  const openForm = useFormRenderer()
  const { bottom } = useSafeAreaInsets()
  const { viewModel, form } = ready
  const list = useRef<FlatList<SectionRow>>(null)
  const [sections] = useState(
    () =>
      new ShownSections({
        viewModel,
        form,
        get isPreview() {
          return openForm.isPreview
        },
      }),
  )
  const scrollTo = useScrollToItem(list, sections)

  return (
    <FlatList
      ref={list}
      ListFooterComponent={<SubmitButton ready={ready} scrollTo={scrollTo.item} sections={sections} />}
      ListHeaderComponent={<EntryHeader viewModel={viewModel} />}
      contentContainerStyle={[applyStyle('p-4'), { paddingBottom: bottom + 16 }, contentContainerStyle]}
      data={sections.rows}
      indicatorStyle="white"
      initialNumToRender={8}
      keyExtractor={({ key }) => key}
      keyboardShouldPersistTaps="handled"
      maxToRenderPerBatch={4}
      renderItem={renderRow}
      renderScrollComponent={renderScroll}
      scrollEnabled={openForm.scrollEnabled}
      testID="form-list-single"
      windowSize={3}
      onScrollToIndexFailed={scrollTo.nearer}
      {...settings}
    />
  )
})

/** Rows have no height until they are drawn, so a far one is approached in steps. */
function useScrollToItem(list: RefObject<FlatList<SectionRow> | null>, sections: ShownSections) {
  const steps = useRef(0)
  return useMemo(() => {
    const toIndex = (index: number) => list.current?.scrollToIndex({ animated: false, index, viewPosition: 0.2 })
    return {
      item: ({ sectionIndex, itemIndex }: ItemLocation) => {
        steps.current = 0
        const index = sections.rows.findIndex(
          (row) => row.kind === 'item' && row.sectionIndex === sectionIndex && row.itemIndex === itemIndex,
        )
        if (index !== -1) toIndex(index)
      },
      nearer: ({ index, averageItemLength }: { index: number; averageItemLength: number }) => {
        steps.current++
        if (steps.current > 20) return
        list.current?.scrollToOffset({ animated: false, offset: index * averageItemLength })
        setTimeout(() => toIndex(index), 50)
      },
    }
  }, [list, sections])
}
