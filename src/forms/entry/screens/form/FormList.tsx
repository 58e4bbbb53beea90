/*
 * Turns the sections of a form into one flat run of rows, each section having a top, its items and
 * a bottom, and hands them to LongList. ShownSections knows the rows and finds the index of a
 * part, a field or an error among them. Links in the instructions, the first error of a save and
 * the return to a field all use that index to scroll. Saving is handed to the button at the end
 * and to the search for the first error.
 */
import { observer } from 'mobx-react-lite'
import { memo, type ReactNode, useMemo, useRef, useState } from 'react'
import { type ScrollViewProps, View } from 'react-native'

import { closeKeyboard, COLUMN, Divider, ErrorBoundary, H3, Label, type Place } from '@/components'
import { useTheme } from '@/theme'

import { type ItemRow, isTableItem, type ShownSection, type SectionRow, ShownSections } from '../../items'
import type { ReadyForm } from '../../open/ReadyForm'
import type { Saving } from '../../open/saving/Saving'
import { EntryHeader } from './EntryHeader'
import { FailedItem } from './FailedItem'
import { Field } from './Field'
import { FormInstructions, JumpContext } from './FormInstructions'
import { useFormRenderer, useFormTranslator } from './FormRendererProvider'
import { LongList, type LongListHandle } from './LongList'
import { SubmitButton } from './SubmitButton'
import { useFirstError } from './useFirstError'
import { useWayBack } from './useWayBack'
import { FormTable } from '../tables/FormTable'

interface FormListProps extends ScrollViewProps {
  ready: ReadyForm
  saving: Saving
  /** In the place of the notice, the person and the date; null for none. */
  header?: ReactNode
  /** In the place of the save button. */
  footer?: ReactNode
}

/**
 * A section's card is painted in pieces, as its rows are separate items of the list. Top and
 * bottom round the corners, and the items share this padding and colour, so a margin between them
 * would show as a gap in the card.
 */
const CARD = 'px-4 bg-accent-700'

const SectionTop = observer(({ section }: { section: ShownSection }) => {
  const { name, instructions, data } = section.entry
  const { applyStyle } = useTheme()
  // The divider needs something on both sides of it: a section without items gets none, nor does
  // one with neither a name nor instructions.
  return (
    <View style={applyStyle(`${CARD} pt-4 rounded-t-lg`)}>
      {name !== '' && (
        <H3 role="heading" style={applyStyle('mb-2')}>
          {name}
        </H3>
      )}
      {instructions && <FormInstructions instructions={instructions} />}
      {data.length > 0 && (name !== '' || instructions) && <Divider style={applyStyle('mb-2')} />}
    </View>
  )
})

const SectionBottom = () => {
  const { applyStyle } = useTheme()
  return <View style={applyStyle('h-4 mb-4 rounded-b-lg bg-accent-700')} />
}

/**
 * A row object that stays the same isn't drawn again when the list is. Changes inside the section
 * still arrive, because the components below observe them.
 */
const Row = memo(function Row({ row }: { row: SectionRow }) {
  if (row.kind === 'item') return <ItemOfSection row={row} />
  return row.kind === 'top' ? <SectionTop section={row.section} /> : <SectionBottom />
})

/** An item that can't be drawn takes no other with it, nor what was typed there. */
const ItemOfSection = ({ row }: { row: ItemRow }) => {
  const { applyStyle } = useTheme()
  // The boundary lies inside the card's strip, so the fallback keeps the background and the
  // padding of the section.
  return (
    <View style={applyStyle(CARD)}>
      <ErrorBoundary renderFallback={({ tryAgain }) => <FailedItem fields={row.fields} tryAgain={tryAgain} />}>
        <Item row={row} />
      </ErrorBoundary>
    </View>
  )
}

const Item = observer(({ row: { section, sectionIndex, itemIndex } }: { row: ItemRow }) => {
  const openForm = useFormRenderer()
  // Memoized, so that Field gets the same location object as long as the two indexes are the same.
  const location = useMemo(() => ({ sectionIndex, itemIndex }), [itemIndex, sectionIndex])
  const item = section.entry.data[itemIndex]
  // The item is looked up by its index at each render, and a row whose index no longer has an item
  // draws nothing.
  if (!item) return null
  if (isTableItem(item)) return <FormTable table={item} />
  // The key mounts a new input when another item takes this index, so what the former one held
  // doesn't pass over to it.
  return <Field key={item.name} field={item} location={location} readOnly={openForm.isPreview} />
})

/** Tells somebody on the way where they are. */
const RowSketch = memo(function RowSketch({ row }: { row: SectionRow }) {
  const { applyStyle } = useTheme()
  const translate = useFormTranslator()
  // Hidden from screen readers, as it only stands in for the real row. A table is named by its
  // first column here.
  return (
    <View aria-hidden style={applyStyle(`${CARD} py-2 flex-1`)}>
      {row.kind === 'top' && <H3 numberOfLines={1}>{row.section.entry.name}</H3>}
      {row.kind === 'item' && <Label numberOfLines={1}>{translate(row.fields[0].translationKeys.name)}</Label>}
      {row.kind === 'item' && (
        <View style={applyStyle('flex-1 mt-2 rounded-md bg-grayscale-900 border border-grayscale-600')} />
      )}
    </View>
  )
})

/**
 * The top and the items vary with their content, so theirs are estimates. The bottom is fixed: h-4
 * and mb-4, at the usual 4 points a step, make 16 + 16 = 32, and a change of SectionBottom has to
 * be followed here.
 */
const HEIGHTS = { top: 70, item: 100, bottom: 32 }
const estimateHeight = ({ kind }: SectionRow) => HEIGHTS[kind]
/**
 * Defined outside the component, so that LongList gets the same functions at each render.
 */
const renderRow = (row: SectionRow) => <Row row={row} />
const renderSketch = (row: SectionRow) => <RowSketch row={row} />

/** An open form as one long list, of which only what is near the screen is drawn. */
export const FormList = observer(
  ({ ready, saving, header, footer, contentContainerStyle, ...settings }: FormListProps) => {
    const { applyStyle } = useTheme()
    const openForm = useFormRenderer()
    const { viewModel, form } = ready
    const list = useRef<LongListHandle>(null)
    // Made once for the life of this list, so a later view model or form in the props would not
    // reach it. Form sees to that with its key, which mounts another list after a change of the
    // form.
    const [sections] = useState(() => new ShownSections({ viewModel, form }))
    const scroll = async (go: (handle: LongListHandle) => void) => {
      await closeKeyboard()
      // A figure that is enlarged keeps the form where it is, and its way back would be out of sight.
      openForm.setScrollEnabled(true)
      // Checked after the wait, since the list may have been taken away while the keyboard was
      // closing.
      if (list.current) go(list.current)
    }
    const scrollToRow = (index: number, toEnd?: boolean) => scroll((handle) => handle.scrollToRow(index, toEnd))
    // A link without a place is looked up by name among the rows, which also works for a part that
    // isn't drawn at the moment.
    const jumpTo = (place: Place | undefined, name: string) =>
      void (place ? scroll((handle) => handle.scrollToPlace(place)) : scrollToRow(sections.indexOfPart(name)))
    // A row can hold several fields: if a table has the columns a and b and only b has an error, b
    // is the one that gets wanted. The mark is kept in the form renderer because the row may not
    // be drawn yet; Field reads it once it is there.
    useFirstError(saving, (errors) => {
      const index = sections.indexOfError(errors)
      const row = sections.rows[index]
      if (row?.kind !== 'item') return undefined
      void scrollToRow(index, true)
      const field = row.fields.find(({ safeName }) => safeName in errors)
      openForm.setWantedField(field?.safeName ?? null)
      return field
    })
    // Compares the field's name, whereas errors and the wanted field go by safeName.
    useWayBack(({ fieldName }) => void scrollToRow(sections.indexOf(({ name }) => name === fieldName)))

    // The settings are spread last, so a caller's props win over those above, scrollEnabled among
    // them. The contentContainerStyle is taken out beforehand, to be added to the padding and not
    // to replace it. A header of null leaves the place empty, while a footer of null still gives
    // the save button.
    return (
      <JumpContext value={jumpTo}>
        <LongList
          ref={list}
          contentContainerStyle={[applyStyle(`${COLUMN} p-4`), contentContainerStyle]}
          estimateHeight={estimateHeight}
          footer={footer ?? <SubmitButton saving={saving} />}
          header={header === undefined ? <EntryHeader viewModel={viewModel} /> : header}
          indicatorStyle="white"
          keyboardShouldPersistTaps="handled"
          renderRow={renderRow}
          renderSketch={renderSketch}
          rows={sections.rows}
          scrollEnabled={openForm.scrollEnabled}
          testID="form-list-single"
          {...settings}
        />
      </JumpContext>
    )
  },
)
