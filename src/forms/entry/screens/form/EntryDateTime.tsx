/*
 * Shows the start and finish of the open entry on one line and changes them in a bottom sheet. The
 * times come from the form's values; TimesEditor starts from them and keeps its own picks, each
 * picker replacing the pair as a whole. Nothing reaches the form before the save button is
 * pressed, which hands both times to the ready form. Success closes the sheet, while a failure is
 * told and leaves it open with the picks as they were.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useRef, useState } from 'react'
import { Keyboard, type StyleProp, View, type ViewStyle } from 'react-native'

import {
  BottomSheet,
  type BottomSheetModal,
  BusySpinner,
  Button,
  DatePicker,
  Dialog,
  Icon,
  Label,
  SideBySide,
  Touchable,
} from '@/components'
import { formatDate, formatTimes, useTranslation } from '@/i18n'
import { useOffline } from '@/offline'
import { device } from '@/platform/device'
import { useAccounts, useDateFormat } from '@/session'
import { useTheme } from '@/theme'

import { type EntryTimes, finishingAt, onDay, startingAt, timeOfDay } from '../../open/editTimes'
import { useFormState } from '../../values'
import { useFailureNotice } from './failures'
import { useFormRenderer } from './FormRendererProvider'

interface EntryDateTimeProps {
  disabled?: boolean
  style?: StyleProp<ViewStyle>
}

/** When the entry starts and ends. A press leads to changing it, or tells that it can't be changed. */
export const EntryDateTime = observer(({ disabled = false, style }: EntryDateTimeProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const openForm = useFormRenderer()
  const { __startTime, __finishTime } = useFormState().values
  const { currentAccount } = useAccounts()
  const { isOfflineMode } = useOffline()
  const tellFailure = useFailureNotice()
  const sheet = useRef<BottomSheetModal>(null)

  // New Date objects at each render, even for the same moments, so they have to be compared by
  // their numbers and not by identity.
  const times = { start: new Date(__startTime), finish: new Date(__finishTime) }
  const dateFormat = useDateFormat()
  // Being async, it gives a promise in any case, which save can wait for. If the form isn't ready,
  // nothing changes and the promise still resolves.
  const changeTimes = async (changed: EntryTimes) =>
    openForm.ready?.times.change(changed, { offset: currentAccount?.timezoneOffset, isOfflineMode })
  const shown = `${formatDate(times.start, dateFormat)}, ${formatTimes(times.start, times.finish)}`
  // The keyboard may still be open for a text field of the form, and would share the screen with
  // the sheet.
  const open = () => {
    Keyboard.dismiss()
    sheet.current?.present()
  }
  // A locked entry keeps its touchable active, so that a press can raise the form's notice about
  // locked fields. The spinner follows the form's own state and not the sheet's, and so still
  // shows a change that is under way after the sheet was closed.
  return (
    <>
      <Touchable
        aria-label={`${t('components.entry-date-time.title')}, ${shown}`}
        onPress={disabled ? () => openForm.setShowLockedFieldToastie(true) : open}
        style={[applyStyle('flex-row items-center p-4 rounded-md bg-accent-700'), style]}
        testID="entry-date-time"
      >
        <Icon name="calendar-blank" />
        <Dialog style={applyStyle('flex-1 mx-3')}>{shown}</Dialog>
        {openForm.ready?.times.isUnderWay ? (
          <BusySpinner size={20} />
        ) : (
          <Icon name={disabled ? 'lock-outline' : 'pencil'} size={20} />
        )}
      </Touchable>
      <BottomSheet
        bottomSheetRef={sheet}
        enableContentPanningGesture={false}
        enableOverDrag={false}
        handleComponent={null}
        headerVariant="alternate"
        stackBehavior="push"
        title={t('components.entry-date-time.title')}
      >
        <TimesEditor
          dateFormat={dateFormat}
          onDone={() => sheet.current?.close()}
          onFailure={tellFailure}
          onSave={changeTimes}
          times={times}
        />
      </BottomSheet>
    </>
  )
})

interface TimesEditorProps {
  times: EntryTimes
  dateFormat: string | undefined
  /** Counts, whether the sheet is still open when it is done or not. */
  onSave: (times: EntryTimes) => Promise<void>
  /**
   * Also called when the sheet has been closed in the meantime, so it must not count on the editor
   * still being there.
   */
  onFailure: (error: unknown) => void
  /**
   * Called after a save that worked, and only while this editor is still mounted.
   */
  onDone: () => void
}

/** A sheet's content knows nothing of the form around the sheet, so it is told. */
const TimesEditor = ({ times, dateFormat, onSave, onFailure, onDone }: TimesEditorProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // Only the times of the first render count here. Later ones are ignored by useState, so a render
  // of the form doesn't undo what was picked.
  const [picked, setPicked] = useState(times)
  const [isSaving, setSaving] = useState(false)
  // A ref and not state, because save reads it after waiting, when state from its closure would be
  // out of date.
  const isOpen = useRef(true)
  useEffect(() => {
    // Set here as well as at the start: React's strict mode runs an effect, its cleanup and the
    // effect again in development, which would otherwise leave it false for a mounted editor.
    isOpen.current = true
    return () => {
      isOpen.current = false
    }
  }, [])

  // Two Date objects for the same moment are never equal by ===, but their milliseconds are. Picks
  // that come back to the original moments therefore count as unchanged and disable the button
  // again.
  const isChanged = Number(picked.start) !== Number(times.start) || Number(picked.finish) !== Number(times.finish)
  const save = async () => {
    // Disables the button, so that a second press doesn't send the same change while the first is
    // under way.
    setSaving(true)
    try {
      await onSave(picked)
      // After a success isSaving stays true, which keeps the button disabled while the sheet
      // closes. Without the check, the late save of an editor that is gone could close a sheet
      // that was opened anew.
      if (isOpen.current) onDone()
    } catch (error) {
      // Makes another try possible with the same picks. The failure is told in either case, as
      // somebody who closed the sheet would otherwise take the new times for saved.
      if (isOpen.current) setSaving(false)
      onFailure(error)
    }
  }

  // Called as a plain function. As a component defined in here it would be a new type at each
  // render, and React would mount the pickers anew after each pick. The change gets the whole pair
  // and gives back a whole pair.
  const timePicker = (key: 'start' | 'finish', change: typeof startingAt) => {
    const label = t(`components.entry-date-time.${key}`)
    return (
      <View>
        <Label style={applyStyle('mb-2')}>{label}</Label>
        <DatePicker
          aria-label={label}
          date={timeOfDay(picked[key])}
          is24hr={device.uses24HourClock}
          minuteInterval={15}
          mode="time"
          onDateChange={(time) => setPicked(change(picked, time))}
        />
      </View>
    )
  }

  // The day shown is that of the start. onDay gets both times and not just the start, since the
  // entry has one date picker for the two of them.
  return (
    <View style={applyStyle('w-full max-w-md self-center p-4 gap-4')}>
      <View>
        <Label style={applyStyle('mb-2')}>{t('components.entry-date-time.date')}</Label>
        <DatePicker
          aria-label={t('components.entry-date-time.date')}
          date={picked.start}
          format={dateFormat}
          onDateChange={(day) => setPicked(onDay(picked, day))}
        />
      </View>
      <SideBySide>
        {timePicker('start', startingAt)}
        {timePicker('finish', finishingAt)}
      </SideBySide>
      <Button disabled={!isChanged || isSaving} onPress={() => void save()}>
        {t('components.entry-date-time.save')}
      </Button>
    </View>
  )
}
