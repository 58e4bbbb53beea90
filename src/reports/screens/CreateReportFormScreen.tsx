/*
 * Draws the second step of the wizard: a kind of form, a form of that kind and filters on its
 * entries. Choosing a form sets its id, an effect has `ReportForm` load it, and the loaded fields
 * become the items that open both the filters and the next step. The kind, the form and the
 * filters depend on each other in that order, so a change of one clears what follows it. Going on
 * packs everything into a draft for the date step.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo, useState } from 'react'
import { View } from 'react-native'

import { FormType } from '@/api'
import { Busy, Dropdown, FailedFetch, H3, Label, LabeledInput, RadioButtonSelect } from '@/components'
import { sortStrings } from '@/forms/engine'
import { useForms } from '@/forms/entry'
import { type ReportFilter, ReportFilters, useFormFilters } from '@/forms/filters'
import { useGroups } from '@/groups'
import { useTranslation } from '@/i18n'
import { type ScreenProps, useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'

import { ReportForm } from '../controls/ReportForm'
import { draftOf } from '../wizard/newReport'
import { WizardStep } from '../wizard/WizardStep'

const NO_FILTERS: readonly ReportFilter[] = []

/** Which form a new report shows, and which of its entries. */
export const CreateReportFormScreen = observer(({ route: { params } }: ScreenProps<'CreateReportForm'>) => {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const [forms, offline, { defaultPerformanceStandards }] = [useForms(), useOffline(), useGroups()]
  const { getFormItem } = useFormFilters()
  const [type, setType] = useState<FormType>(FormType.EVENT)
  const [formId, setFormId] = useState<number>()
  const [filters, setFilters] = useState(NO_FILTERS)
  // Made once by the initialiser, so that what it has loaded outlives the renders.
  const [form] = useState(() => new ReportForm({ forms, offline }))
  // Runs for an undefined id too, at the start and after a change of kind. `void` keeps the
  // promise from being returned to React, which would take it for a cleanup.
  useEffect(() => void form.load(formId), [form, formId])

  const isEvent = type === FormType.EVENT
  const summaries = isEvent ? forms.allEventForms : forms.allProfileForms
  // `map` has made a new array already and `toSorted` makes another, so the store's own list keeps
  // its order.
  const options = useMemo(
    () =>
      summaries
        .map(({ id, displayName }) => ({ value: id, label: displayName }))
        .toSorted((one, other) => sortStrings(one.label, other.label)),
    [summaries],
  )
  const { schema, fields } = form
  // Undefined until the fields are loaded. The next button, the busy text and the filters all go
  // by that.
  const items = useMemo(() => fields?.map(getFormItem), [fields, getFormItem])

  // Filters belong to the fields of one form, so they must not outlive a change of the id.
  const choose = (id: number | undefined) => {
    setFormId(id)
    setFilters(NO_FILTERS)
  }
  // Whoever has been at the next step already finds the dates there again.
  const chosenDates = params.dateSelection && { dateSelection: params.dateSelection }
  // The button is disabled without items, but `schema` has to be there as well before it can be
  // read.
  const goOn = () => {
    if (!schema || !items) return
    // What the group uses for this form by default, looked up by the id of the loaded schema.
    const standardId = defaultPerformanceStandards[schema.id]
    // The params are listed one by one instead of spread: whoever comes back from the date step
    // brings the whole former draft along, and parts of it could otherwise mix with the new one.
    navigation.navigate('CreateReportDate', {
      selectedUserIds: params.selectedUserIds,
      ...chosenDates,
      ...draftOf({ schema, type, items, filters, standardId }),
    })
  }

  return (
    <WizardStep
      isNextDisabled={!items || offline.isOfflineMode}
      nextText={t('screens.create-report.next')}
      step={2}
      onBack={() => navigation.navigate('CreateReportAthlete', chosenDates)}
      onNext={goOn}
    >
      <H3>{t('screens.create-report.what-do-you-want-to-report')}</H3>
      <RadioButtonSelect
        aria-label={t('screens.create-report.what-do-you-want-to-report')}
        readOnly={offline.isOfflineMode}
        translatedOptions={[
          { value: String(FormType.EVENT), label: t('screens.create-report.event') },
          { value: String(FormType.PROFILE), label: t('screens.create-report.profile') },
        ]}
        value={String(type)}
        onChange={(chosen) => {
          // The buttons deal in texts, so the value is turned back into a number. Whatever isn't
          // the profile type counts as event.
          setType(Number(chosen) === FormType.PROFILE ? FormType.PROFILE : FormType.EVENT)
          // The chosen id comes from the list of the former kind and would have no option in the
          // new one.
          choose(undefined)
        }}
      />
      <LabeledInput label={t('screens.create-report.form')}>
        <Dropdown
          showFilter
          name="report-form"
          options={options}
          placeholder={t(`screens.create-report.select-${isEvent ? 'event' : 'profile'}-form`)}
          readOnly={offline.isOfflineMode}
          value={formId ?? ''}
          onChange={choose}
        />
      </LabeledInput>
      {form.failure ? <FailedFetch failure={form.failure} onTryAgain={() => void form.load(formId)} /> : null}
      {formId !== undefined && !items && !form.failure && <Busy text={t('screens.create-report.loading')} />}
      {items && schema && !offline.isOfflineMode && (
        <View>
          <Label>{t('screens.create-report.filters')}</Label>
          <ReportFilters
            key={schema.id}
            formId={schema.id}
            formItems={items}
            // They are there again after a moment without a connection.
            initialFilters={filters}
            onChangeFilters={setFilters}
          />
        </View>
      )}
    </WizardStep>
  )
})
