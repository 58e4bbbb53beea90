/*
 * Shows and edits the injuries held in one form value. The value is read into injuries, which feed
 * the marks on the figure and the summary below it; each change is written back as a whole through
 * `onChange`, so no second copy of the list is kept here. A touch on the figure or a press on a
 * button opens the picker, and only its save adds an entry.
 */
import { observer } from 'mobx-react-lite'
import { useMemo, useState } from 'react'
import { View } from 'react-native'

import { Button, H4, useListFocus } from '@/components'
import { asText, type FieldInputProps } from '@/forms/entry'
import { writeRows } from '@/forms/engine'
import { FullScreenModal } from '@/forms/tables/screens'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { BodyDiagram, type BodyLocation } from './diagram'
import type { PickerMode } from './diagnosisTree'
import { InjurySummary } from './InjurySummary'
import { modesOf } from './injuryTexts'
import { readInjuries, storedForm } from './injuryValue'
import { NO_SELECTION, type Selection, SelectionModal } from './picker/SelectionModal'

/**
 * Everything the open picker needs. The buttons open it without a `location`, the figure with one.
 */
interface OpenPicker extends Selection {
  mode: PickerMode
  /** What was touched on the figure. */
  location?: BodyLocation
}

/** Injuries and illnesses, found on the figure, in lists or by searching. */
export const OSICSField = observer(({ field, value, onChange, label, readOnly, hasError }: FieldInputProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // Undefined means closed, so this one state both opens the modal and fills it. Each opening
  // starts from `NO_SELECTION`, which drops what was chosen before, and changes are merged only
  // while it is open, so a late one can't open it again.
  const [picker, setPicker] = useState<OpenPicker>()

  const { formItemType, safeName } = field
  // Decides what is offered: one search button per mode, and the figure only if `injury` is among
  // them.
  const modes = modesOf(formItemType)
  const text = asText(value)
  // Read anew only when the text changes, so the injury objects stay the same between renders.
  // Removing relies on that, as it compares them by identity.
  const injuries = useMemo(() => readInjuries(text), [text])
  // Injuries without a region get no mark but stay in the summary, so positions in `marks` may
  // differ from those in `injuries`.
  const marks = useMemo(
    () =>
      injuries.flatMap(({ region, leftRight, frontBack }) =>
        region ? [{ code: region.code, leftRight, frontBack }] : [],
      ),
    [injuries],
  )
  // One stored row per injury, in the same order. `onRemove` filters these rows by the index of
  // the injury: to remove the second of three, it finds `injuries[1]` and keeps rows 0 and 2.
  const rows = injuries.map(({ stored }) => stored)

  // These refs sit on views outside `InjurySummary`, which its key mounts anew on every change.
  // With the last injury `list` and `heading` go too, and `whole` remains.
  const { whole, list, heading, keepFocus } = useListFocus()
  // Shared by removing one and clearing all. The focus is told how many rows are left, 0 after
  // clearing.
  const keep = (kept: readonly string[]) => {
    onChange(writeRows(kept))
    keepFocus(kept.length)
  }

  return (
    <View ref={whole} style={hasError && applyStyle('rounded-md border border-danger-300')} testID={safeName}>
      {modes.includes('injury') && (
        <BodyDiagram
          aria-label={label}
          parsedValue={marks}
          readOnly={readOnly}
          onPathSelected={(location) => setPicker({ ...NO_SELECTION, mode: 'injury', location })}
        />
      )}
      {!readOnly && (
        <View style={applyStyle('gap-2')}>
          {modes.map((mode) => (
            <Button
              key={mode}
              leftIcon={mode === 'injury' ? 'account-injury-outline' : 'stethoscope'}
              type="field"
              onPress={() => setPicker({ ...NO_SELECTION, mode })}
            >
              {t(`form.osics.search-${mode}`)}
            </Button>
          ))}
        </View>
      )}
      {injuries.length > 0 && (
        <>
          <View style={applyStyle('flex-row items-center justify-between min-h-11 mt-2')}>
            <H4 ref={heading}>{t('form.osics.selected-areas', { count: injuries.length })}</H4>
            {!readOnly && (
              <Button type="outline" variant="pill" onPress={() => keep([])}>
                {t('form.body-area.clear-all')}
              </Button>
            )}
          </View>
          <View ref={list}>
            <InjurySummary
              // Others are closed at first.
              key={text}
              formItemType={formItemType}
              injuries={injuries}
              onRemove={
                readOnly ? undefined : (removed) => keep(rows.filter((_, index) => injuries[index] !== removed))
              }
            />
          </View>
        </>
      )}
      <FullScreenModal isTransparent isOpen={picker !== undefined} label={label}>
        {picker && (
          <SelectionModal
            {...picker}
            initialSelectedOption={picker.location}
            onChange={(changes) => setPicker((open) => open && { ...open, ...changes })}
            onDismiss={() => setPicker(undefined)}
            onSave={(entry) => {
              // The new entry goes last, and the earlier rows are written back in their stored
              // form.
              onChange(writeRows([...rows, storedForm(entry)]))
              setPicker(undefined)
            }}
          />
        )}
      </FullScreenModal>
    </View>
  )
})
