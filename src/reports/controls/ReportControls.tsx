/*
 * Shows the button bar and the date bar of an open report, together with the sheets that they
 * open. Each sheet is mounted from the start and presented through its ref. Dates and filters
 * apply themselves to `open`, while fields, people and saving report back through callbacks here.
 * The form of the report is loaded here too, because both the filter sheet and the field sheet
 * need its fields.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo, useRef } from 'react'
import { ScrollView, View } from 'react-native'

import { Badge, type BottomSheetModal, Busy, FailedFetch, Icon, type IconName, Touchable } from '@/components'
import { toDisplayDateFormat } from '@/forms/engine'
import { type TranslationKey, useTranslation } from '@/i18n'
import { useAccounts } from '@/session'
import { useTheme } from '@/theme'

import { describeSelection } from '../dates/dateTexts'
import type { SaveReportType } from '../reportSettings'
import { AthleteSelectSheet } from '../sheets/AthleteSelectSheet'
import { FieldSelectSheet } from '../sheets/FieldSelectSheet'
import { SaveReportSheet } from '../sheets/SaveReportSheet'
import type { OpenReport } from '../view/OpenReport'
import { DateSheet } from './DateSheet'
import { FilterSheet } from './FilterSheet'
import type { ReportForm } from './ReportForm'

interface ReportControlsProps {
  form: ReportForm
  open: OpenReport
  /**
   * `tell` takes a finished title. `tellFailure` takes the error as it was caught, and a
   * translated text for what went wrong.
   */
  tell: (title: string, type: 'success') => void
  tellFailure: (failure: unknown, what: string) => void
}

/** What changes a report: its filters, fields, people and dates. Each change runs it anew. */
export const ReportControls = observer(({ form, open, tell, tellFailure }: ReportControlsProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const dates = useRef<BottomSheetModal>(null)
  const filters = useRef<BottomSheetModal>(null)
  const fields = useRef<BottomSheetModal>(null)
  const people = useRef<BottomSheetModal>(null)
  const save = useRef<BottomSheetModal>(null)
  const { draft, formId } = open
  // Runs again when the report turns to another form; `load` forgets the old form at once, so its
  // fields aren't offered for the new one. `void` keeps the promise from being returned to React,
  // which expects a cleanup function or nothing. It needs no catch, as `load` never rejects.
  useEffect(() => void form.load(formId), [form, formId])
  // The run itself may have found others in the group.
  const chosenPeople = useMemo(() => (draft ? open.draftPeople : undefined), [draft, open])

  // The notice for both sheets that need the fields. The failure is looked at first, since a
  // failed load leaves no fields either and would otherwise look like one still running. It is
  // false once the fields are there.
  const missingForm = form.failure ? (
    <FailedFetch failure={form.failure} onTryAgain={() => void form.load(formId)} />
  ) : (
    !form.fields && <Busy text={t('screens.create-report.loading')} />
  )
  // A ref rather than state: it changes at once, so a second press is stopped even before the next
  // render.
  const isSaving = useRef(false)
  // Resolves to whether the report was saved, and a failure is told here instead of being thrown
  // at the sheet. The sheet closes before the request is sent, so the outcome is told outside it.
  // The flag is released in `finally`, so that saving works again after a failure.
  const saveAs = async (reportName: string, type: SaveReportType) => {
    // A second press, while the sheet closes, would make a second report.
    if (isSaving.current) return false
    isSaving.current = true
    save.current?.close()
    try {
      await open.save(reportName, type)
      tell(t('screens.report-view.report-saved'), 'success')
      return true
    } catch (error) {
      tellFailure(error, t('screens.report-view.error-saving-report'))
      return false
    } finally {
      isSaving.current = false
    }
  }
  // `as const` keeps the icons and labels as literal types, which `PanelButton` needs for its
  // `IconName` and `TranslationKey`. The icons are also the keys of the list, so each must differ.
  const buttons = [
    { icon: 'filter-variant', label: 'screens.create-report.filters', sheet: filters },
    { icon: 'table-eye', label: 'screens.report-view.view-fields', sheet: fields },
    { icon: 'account-plus-outline', label: 'screens.create-report.select-people', sheet: people },
    { icon: 'content-save', label: 'screens.create-report.save-report', sheet: save },
  ] as const

  // The field sheet replaces the columns of this form only. With columns for forms 101 and 201 and
  // new names for 101, the spread keeps those of 201. Without names or a form id, undefined is
  // sent in place of columns.
  return (
    <>
      <View style={applyStyle('flex-row h-11 bg-accent-800')}>
        {buttons.map(({ icon, label, sheet }) => (
          // Without a run that went well there is nothing to change yet.
          <PanelButton
            key={icon}
            icon={icon}
            isDisabled={!draft}
            label={label}
            onPress={() => sheet.current?.present()}
          />
        ))}
      </View>
      <DateBar open={open} onPress={() => dates.current?.present()} />
      <DateSheet bottomSheetRef={dates} open={open} />
      <FilterSheet bottomSheetRef={filters} fields={form.fields} notice={missingForm} open={open} />
      <FieldSelectSheet
        bottomSheetRef={fields}
        fields={form.fields}
        formId={formId}
        isEventForm={form.isEventForm}
        notice={missingForm}
        settings={draft}
        onPressSave={(names, customProperties) =>
          void open.apply({
            customProperties,
            // A report can have columns of other forms, too.
            formIDToFieldName:
              names && formId !== undefined ? { ...draft?.formIDToFieldName, [formId]: names } : undefined,
          })
        }
      />
      <AthleteSelectSheet
        bottomSheetRef={people}
        initialSelection={chosenPeople}
        onPressSave={(ids) => void open.choosePeople(ids)}
      />
      <SaveReportSheet bottomSheetRef={save} currentReportName={open.name} onPressSave={saveAs} />
    </>
  )
})

interface PanelButtonProps {
  icon: IconName
  label: TranslationKey
  isDisabled: boolean
  onPress: () => void
}

/**
 * The button shows only an icon, so the translated label is there for screen readers. When
 * disabled it is dimmed to half as well as blocked.
 */
const PanelButton = ({ icon, label, isDisabled, onPress }: PanelButtonProps) => {
  const { applyStyle, getColor } = useTheme()
  const { t } = useTranslation()
  return (
    <Touchable
      aria-label={t(label)}
      disabled={isDisabled}
      style={applyStyle(
        `flex-1 items-center justify-center border-r border-accent-600 ${isDisabled ? 'opacity-50' : ''}`,
      )}
      onPress={onPress}
    >
      <Icon color={getColor('text-grayscale-200')} name={icon} />
    </Touchable>
  )
}

/** The dates that the report covers, in a few words. */
const DateBar = observer(({ open, onPress }: { open: OpenReport; onPress: () => void }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { preferredDateFormat } = useAccounts().currentAccount ?? {}
  const selection = open.dateSelection
  // An empty bar of the same height, so that what lies below doesn't jump once the dates are
  // known. It has nothing to press, so the date sheet can't be opened from it.
  if (!selection) return <View style={applyStyle('h-11')} />
  // `||` lets an empty format fall back to 'dd-MM-yyyy' as well as a missing one.
  const { kind, dates, limit } = describeSelection(
    selection,
    t,
    toDisplayDateFormat(preferredDateFormat || 'dd-MM-yyyy'),
  )
  return (
    <View style={applyStyle('h-11')}>
      <ScrollView
        horizontal
        contentContainerStyle={applyStyle('items-center gap-2 px-4')}
        showsHorizontalScrollIndicator={false}
      >
        <Badge rightIcon="chevron-down" onPress={onPress}>
          {kind}
        </Badge>
        {dates.map((text, place) => (
          // oxlint-disable-next-line react/no-array-index-key -- the focus comes back to the one that was pressed
          <Badge key={place} leftIcon="calendar-range" onPress={onPress}>
            {text}
          </Badge>
        ))}
        <Badge onPress={onPress}>{limit}</Badge>
      </ScrollView>
    </View>
  )
})
