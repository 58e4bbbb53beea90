/*
 * Keeps the day pressed in the calendar until the sheet is confirmed, and only then hands it to
 * the caller. Confirming without a press gives the initial date.
 */
import { useState } from 'react'

import { Calendar } from './Calendar'
import type { DateLimits } from './dateLimits'
import { PickerSheet, type PickerSheetProps } from './PickerSheet'

interface CalendarSheetProps extends DateLimits, Pick<PickerSheetProps, 'bottomSheetRef' | 'label'> {
  initialDate: Date
  onConfirm: (day: Date) => void
}

/** A sheet from which a day is picked, for controls that show the day themselves. */
export const CalendarSheet = ({ bottomSheetRef, label, initialDate, onConfirm, ...limits }: CalendarSheetProps) => {
  // Emptied when the sheet goes away. Otherwise a day from an earlier opening would be confirmed
  // the next time nothing is pressed.
  const [picked, setPicked] = useState<Date>()
  return (
    <PickerSheet
      bottomSheetRef={bottomSheetRef}
      label={label}
      sheetProps={{ onDismiss: () => setPicked(undefined) }}
      onConfirm={() => onConfirm(picked ?? initialDate)}
    >
      <Calendar initialDate={initialDate} onDayPress={setPicked} {...limits} />
    </PickerSheet>
  )
}
