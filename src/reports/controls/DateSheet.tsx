/*
 * Puts the date choice of an open report into a bottom sheet and hands the result back to that
 * report. `DateSheet` is the frame, and `Dates` holds the unsaved choice in its own state, so
 * nothing reaches the report until the button is pressed. The button then closes the sheet and
 * calls `open.apply`.
 */
import { compareStructural } from 'mobx'
import { observer } from 'mobx-react-lite'
import { type RefObject, useState } from 'react'
import { View } from 'react-native'

import { BottomSheet, type BottomSheetModal, Button } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { readSelection, selectionOf } from '../dates/dateChoice'
import { ReportDateSelect } from '../dates/ReportDateSelect'
import { ForOnline } from '../sheets/ForOnline'
import type { OpenReport } from '../view/OpenReport'

interface DateSheetProps {
  bottomSheetRef: RefObject<BottomSheetModal | null>
  open: OpenReport
}

/** Where the dates of a report are changed. It begins with those that were asked for last each time it opens. */
export const DateSheet = observer(({ bottomSheetRef, open }: DateSheetProps) => {
  const { t } = useTranslation()
  return (
    <BottomSheet
      bottomSheetRef={bottomSheetRef}
      enableContentPanningGesture={false}
      enableOverDrag={false}
      headerVariant="alternate"
      showSeparator={false}
      title={t('screens.create-report.date')}
    >
      <ForOnline>
        <Dates open={open} onDone={() => bottomSheetRef.current?.close()} />
      </ForOnline>
    </BottomSheet>
  )
})

const Dates = observer(({ open, onDone }: { open: OpenReport; onDone: () => void }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const current = open.dateSelection
  // Kept in state so that the starting dates stay put while the sheet is in use, even if
  // `draftDates` changes meanwhile.
  const [initial] = useState(open.draftDates)
  // Compared below with the dates of the report, not with `initial`. While the report has no
  // dates, `current` is undefined, so a selection counts as changed and can be applied.
  const [selection, setSelection] = useState(initial)
  // The same dates can be written in two ways.
  const isChanged = !compareStructural(selection, current && selectionOf(readSelection(current)))
  const apply = () => {
    onDone()
    void open.apply({ dateSelection: selection })
  }
  return (
    <View style={applyStyle('gap-6 p-4')}>
      <ReportDateSelect initialDateSelection={initial} setDateSelection={setSelection} />
      <Button disabled={!isChanged} onPress={apply}>
        {t('screens.report-view.apply-changes')}
      </Button>
    </View>
  )
})
