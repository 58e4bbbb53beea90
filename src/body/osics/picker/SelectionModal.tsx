/*
 * Lets the user find one diagnosis and hands it over as an entry to store. Search text, trail and
 * pick come in as props and go out through `onChange`, so the parent has to feed changes back for
 * anything to move. Start and trail give the level, the search narrows it, and a press on a row
 * either descends or picks. An injury that wasn't touched on the diagram first waits in the bottom
 * sheet for its side; saving is possible once there is a pick.
 */
import { useMemo, useRef, useState } from 'react'
import { FlatList, Keyboard, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

import {
  BottomSheet,
  type BottomSheetModal,
  Button,
  DelayedSearchBar,
  Divider,
  ModalHeader,
  Subtitle,
  useFound,
} from '@/components'
import { type Diagnosis, useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import type { BodyLocation } from '../diagram'
import { diagnosisText, hasAspect, type PickerMode } from '../diagnosisTree'
import { placeText } from '../injuryTexts'
import { MEDICAL_BODY_AREA, type OSICSEntry } from '../injuryValue'
import { BodyLocationDrawer } from './BodyLocationDrawer'
import { Breadcrumbs } from './Breadcrumbs'
import { CodeListItem } from './CodeListItem'
import { type CodeRow, firstTrail, listLevel, searchRows, type Trail } from './codeRows'

interface SelectionModalProps extends Selection {
  mode: PickerMode
  /** Whoever opens the window keeps what is done in it: it goes while something else covers the screen. */
  onChange: (changes: Partial<Selection>) => void
  /** The region that was touched. Only its diagnoses are offered then, and nobody is asked for the side. */
  initialSelectedOption?: BodyLocation | undefined
  onSave: (entry: OSICSEntry) => void
  onDismiss: () => void
}

/** A diagnosis that was chosen, and the region or group that holds it. */
interface Pick {
  /**
   * A row is marked as chosen if it holds this very object, so diagnoses that share a code aren't
   * mixed up.
   */
  diagnosis: Diagnosis
  region: Diagnosis
  /**
   * What `onSave` gets, in English whatever the language on screen.
   */
  entry: OSICSEntry
}

/** How far somebody has come. */
export interface Selection {
  search: string
  /**
   * Leaves out the part that the picker starts with: for a touched knee it's empty while the
   * knee's own diagnoses are listed.
   */
  trail: Trail
  picked?: Pick
}

/**
 * One shared array, also used as the empty start when no region was touched.
 */
const NOTHING: Trail = []

export const NO_SELECTION: Selection = { search: '', trail: NOTHING }

/** Finds one diagnosis, by browsing or by searching. */
export const SelectionModal = ({
  mode,
  initialSelectedOption: touched,
  search,
  trail,
  picked,
  onChange,
  onSave,
  onDismiss,
}: SelectionModalProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { top, bottom } = useSafeAreaInsets()
  const sheet = useRef<BottomSheetModal>(null)

  // Empty when all regions or groups are offered. Otherwise it holds the one region or group that
  // the picker can't leave.
  const start = useMemo(() => firstTrail(mode, touched?.code), [mode, touched])
  // Keeps the text of the first render as the search bar's default, while `search` itself changes
  // with each search.
  const [firstSearch] = useState(search)
  const setTrail = (next: Trail) => onChange({ trail: next })
  const setPicked = (next: Pick) => onChange({ picked: next })
  /** Waits for its side. */
  const [pending, setPending] = useState<Pick>()

  // Each row gets start and trail together as what is above it, so its first element is the region
  // at any depth.
  const level = useMemo(() => listLevel([...start, ...trail], mode, t), [mode, start, t, trail])
  // Searches the current level and what is below it, not the whole catalogue.
  const rows = useMemo(() => (search ? searchRows(level, search, t) : level), [level, search, t])

  // The diagram reports an aspect with every touch. A knee touched from the front still gets none,
  // as its region has no aspect.
  const locationIn = (region: Diagnosis) => ({
    leftRight: touched?.leftRight,
    frontBack: hasAspect(region) ? touched?.frontBack : undefined,
  })
  // An illness picker has a start without a touch. Its title is then that of the mode, not of a
  // place.
  const [touchedRegion] = touched ? start : NOTHING
  const rootTitle = touchedRegion
    ? placeText(locationIn(touchedRegion), diagnosisText(touchedRegion, t), t)
    : t(`form.osics.${mode}`)

  useFound(search, rows.length)

  // The start is cut off because `level` adds it again. With one region as start and three
  // diagnoses above the row, the last two and the row itself form the new trail. A search hit can
  // thus lead down several levels at once.
  const descend = ({ above, diagnosis }: CodeRow) => setTrail([...above.slice(start.length), diagnosis])
  const select = (row: CodeRow) => {
    const { diagnosis, above } = row
    const [region] = above
    // Regions and groups are there to be browsed.
    if (!region) return descend(row)
    Keyboard.dismiss()
    const { code, value } = diagnosis
    // Other diagnoses and illnesses share one fixed area and have no side, so the pick is
    // complete.
    if (mode !== 'injury') {
      return setPicked({ diagnosis, region, entry: { bodyArea: MEDICAL_BODY_AREA, code, diagnosis: value } })
    }
    // Takes the region's English value rather than the translated text, because stored entries are
    // matched by it.
    const entry = { bodyArea: region.value, code, diagnosis: value }
    // The touch has already told the side, so the sheet is skipped.
    if (touched) return setPicked({ diagnosis, region, entry: { ...entry, ...locationIn(region) } })
    // The earlier pick stays as it is until the side is applied, so cancelling the sheet leaves it
    // in place.
    setPending({ diagnosis, region, entry })
    return sheet.current?.present()
  }

  return (
    <View style={[applyStyle('flex-1'), { paddingTop: top }]}>
      <View style={[applyStyle('flex-1 rounded-t-xl overflow-hidden bg-accent-900'), { paddingBottom: bottom }]}>
        <ModalHeader title={t('form.osics.search')} onDismiss={onDismiss} />
        <View style={applyStyle('px-4 pb-2')}>
          <DelayedSearchBar
            defaultValue={firstSearch}
            pause={200}
            placeholder={t(`form.osics.search-${mode}`)}
            onSearch={(text) => onChange({ search: text })}
          />
        </View>
        <Breadcrumbs
          rootIcon={mode === 'injury' ? 'account-injury-outline' : 'stethoscope'}
          rootTitle={rootTitle}
          setTrail={setTrail}
          trail={trail}
        />
        <Divider />
        <FlatList
          // Another list begins at its top, and with the few rows that show: drawing all that had been scrolled to takes long.
          key={`${trail.length} ${search}`}
          ItemSeparatorComponent={Divider}
          ListEmptyComponent={
            <Subtitle role="status" style={applyStyle('p-4')}>
              {t('form.osics.no-options')}
            </Subtitle>
          }
          data={rows}
          extraData={picked}
          initialNumToRender={10}
          keyExtractor={({ diagnosis }, index) => `${index} ${diagnosis.code}`}
          keyboardDismissMode="on-drag"
          keyboardShouldPersistTaps="handled"
          renderItem={({ item }) => (
            <CodeListItem
              depth={item.above.length - start.length - trail.length}
              isSelected={item.diagnosis === picked?.diagnosis}
              row={item}
              onDescend={descend}
              onSelect={select}
            />
          )}
          style={applyStyle('flex-1')}
          windowSize={10}
        />
        <View style={applyStyle('p-4 bg-accent-800')}>
          <Button
            disabled={!picked}
            testID="save-selected-events-button"
            onPress={() => picked && onSave(picked.entry)}
          >
            {t('form.osics.save-selected')}
          </Button>
        </View>
      </View>
      <BottomSheet
        bottomSheetRef={sheet}
        enableOverDrag={false}
        headerVariant="alternate"
        stackBehavior="push"
        subtitle={pending && diagnosisText(pending.diagnosis, t)}
        title={t('form.osics.selection-modal.illness-diagnosis')}
      >
        {pending && (
          <BodyLocationDrawer
            hasFrontBack={hasAspect(pending.region)}
            value={pending.region.value}
            onApply={(location) => {
              // The place is added to the waiting entry, and only now does it become the pick that
              // can be saved.
              setPicked({ ...pending, entry: { ...pending.entry, ...location } })
              sheet.current?.close()
            }}
            onCancel={() => sheet.current?.close()}
          />
        )}
      </BottomSheet>
    </View>
  )
}
