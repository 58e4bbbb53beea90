/*
 * Lets the user search the areas by name and tick them in a sheet. The outer component owns the
 * sheet and closes it; the inner one keeps a draft of the ticked areas, which starts from the
 * field's areas and reaches the field only through the save button. Cancelling closes the sheet
 * without calling onSave.
 */
import { BottomSheetFlatList } from '@gorhom/bottom-sheet'
import { type RefObject, useMemo, useState } from 'react'
import { View } from 'react-native'

import {
  type BottomSheetModal,
  Button,
  CheckboxMark,
  Divider,
  FieldErrorText,
  PressableRow,
  SearchBar,
  Subtitle,
  TallSheet,
  useFound,
  useSearchText,
} from '@/components'
import { matcherOf, type Translate, useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { isMarked, type MarkedArea, toggleArea } from './areaValue'
import type { BodyAreaCode } from './codes'
import { areaName } from './nameOf'

interface BodyAreaModalProps {
  bottomSheetRef: RefObject<BottomSheetModal | null>
  options: readonly { value: BodyAreaCode }[]
  /** What is marked when the sheet opens. */
  areas: readonly MarkedArea[]
  /**
   * Compared with all marked areas, including those that have no row in this list.
   */
  maximumTotalSelections: number
  onSave: (areas: readonly MarkedArea[]) => void
}

interface ContentProps extends Omit<BodyAreaModalProps, 'bottomSheetRef'> {
  t: Translate
  close: () => void
}

/** Areas of the body in a list, to be searched and ticked. Nothing changes until it's saved. */
export const BodyAreaModal = ({ bottomSheetRef, onSave, ...content }: BodyAreaModalProps) => {
  // A sheet is drawn outside of the form, whose texts it shows.
  const { t } = useTranslation()
  // Shared by saving and cancelling; by itself it writes nothing.
  const close = () => bottomSheetRef.current?.close()
  return (
    <TallSheet
      bottomSheetRef={bottomSheetRef}
      height="100%"
      // In a table, the field itself stands in a sheet, which would go away.
      stackBehavior="push"
      title={t('form.body-area.modal.select-body-areas')}
    >
      <Content
        {...content}
        close={close}
        t={t}
        onSave={(areas) => {
          close()
          // The whole draft replaces the field's areas. It began as a copy of them, so unknown
          // names and the order of earlier marks are kept.
          onSave(areas)
        }}
      />
    </TallSheet>
  )
}

/**
 * Rows toggle the draft, and the search only narrows which rows are shown: an area that no longer
 * matches stays ticked and still counts for the save button.
 */
const Content = ({ options, areas, maximumTotalSelections: maximum, onSave, close, t }: ContentProps) => {
  const { applyStyle } = useTheme()
  // The areas are only the starting value: a later change of the prop doesn't touch a draft that
  // is already there.
  const [ticked, setTicked] = useState(areas)
  const [search, searchFor] = useSearchText('BodyArea')
  // Translated apart from the filtering, so that typing doesn't look up every name again.
  const named = useMemo(() => options.map(({ value }) => ({ value, name: areaName(value, t) })), [options, t])
  // Filtering keeps the order of the options, so rows don't change places while the user types.
  const found = useMemo(() => {
    const matches = matcherOf(search)
    return named.filter(({ name }) => matches(name))
  }, [named, search])
  useFound(search, found.length)
  // Ticking beyond the maximum is allowed, so that one area can be swapped for another in either
  // order. Saving is blocked meanwhile: with a maximum of 2, a third tick shows the error until
  // one is taken back. An empty draft can't be saved either; the field has its own button to clear
  // everything.
  const isTooMuch = ticked.length > maximum

  return (
    <>
      <View style={applyStyle('px-4 pb-4')}>
        <SearchBar
          handleClear={() => searchFor('')}
          placeholder={t('form.body-area.tap-to-search')}
          onChangeText={searchFor}
        />
      </View>
      <Divider />
      <BottomSheetFlatList
        ListEmptyComponent={
          <Subtitle role="status" style={applyStyle('p-4')}>
            {t('form.body-area.modal.no-results', { filterStr: search })}
          </Subtitle>
        }
        data={found}
        extraData={ticked}
        initialNumToRender={10}
        keyExtractor={({ value }: (typeof named)[number]) => value}
        keyboardDismissMode="on-drag"
        keyboardShouldPersistTaps="handled"
        renderItem={({ item: { value, name } }: { item: (typeof named)[number] }) => {
          // Compares codes. An unknown name has none, so it ticks no row.
          const isTicked = isMarked(ticked, value)
          return (
            <PressableRow
              aria-checked={isTicked}
              role="checkbox"
              style={applyStyle('min-h-11 gap-3 px-4')}
              onPress={() => setTicked((before) => toggleArea(before, value))}
            >
              <CheckboxMark checked={isTicked} />
              <Subtitle style={applyStyle('flex-1')}>{name}</Subtitle>
            </PressableRow>
          )
        }}
        windowSize={10}
      />
      <Divider />
      <View style={applyStyle('gap-2 p-4')}>
        <FieldErrorText
          error={isTooMuch ? t('form.body-area.max-entries-error', { count: maximum }) : undefined}
          style={applyStyle('mt-0')}
        />
        <Button disabled={ticked.length === 0 || isTooMuch} testID="ModalCloseButton" onPress={() => onSave(ticked)}>
          {ticked.length > 0
            ? t('form.body-area.modal.save-button-with-count', { count: ticked.length })
            : t('form.body-area.modal.save-button')}
        </Button>
        <Button
          style={applyStyle('bg-accent-700')}
          testID="ModalCloseButton"
          textStyle={applyStyle('text-grayscale-50')}
          type="text"
          onPress={close}
        >
          {t('form.body-area.modal.cancel-button')}
        </Button>
      </View>
    </>
  )
}
