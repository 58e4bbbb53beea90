import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'

import { FormType } from '@/api'
import { Button, ScreenContainer } from '@/components'
import { UploadStore } from '@/files'
import { Form, FormRendererContext, OpenForm } from '@/forms/entry/screens'
import { EntryQueue } from '@/offline'
import { dialogs } from '@/platform/dialogs'
import { CurrentStorage } from '@/storage'
import { useTheme } from '@/theme'

import { NavigationFrame } from '../NavigationFrame'
import { SAMPLE_FORM_ID, sampleForm, sampleStandard, sampleUser, sampleValues } from './sampleForm'

export default { title: 'Form List', component: Form, decorators: [NavigationFrame] }

/**
 * The schema is stored as a JSON string here, while getFormById below gives the form as an object.
 */
const sampleCopy = { id: SAMPLE_FORM_ID, name: sampleForm.name, schema: JSON.stringify(sampleForm), translations: '' }

/** Opens the sample as the app does, without a server. */
const createOpenForm = () =>
  new OpenForm(
    { formId: SAMPLE_FORM_ID, formType: FormType.EVENT, formIsReadOnly: false, isOfflineEntry: true },
    {
      user: {
        user: sampleUser,
        isAthlete: true,
        isCoach: false,
        restrictionPolicies: [],
        applicationId: null,
        // There is no token and no account, and the lookups answer with fixed data or nothing.
        getApiToken: () => null,
      },
      uploads: new UploadStore({ account: null, getApiToken: () => null }),
      accounts: { currentAccount: null, learnOffset: () => Promise.resolve(undefined) },
      offline: { isOfflineMode: true },
      offlineForms: {
        getOfflineForm: () => sampleCopy,
        getFileCopy: () => undefined,
        getAthleteFromOfflineGroup: () => null,
      },
      queue: new EntryQueue(new CurrentStorage()),
      forms: {
        getFormById: () => Promise.resolve(sampleForm),
      },
    },
    { runCalculations: () => Promise.resolve({}), whenFinished: () => Promise.resolve() },
  )

const SampleForm = observer(() => {
  const { applyStyle } = useTheme()
  // The function itself is passed, not its result, so React calls it once and the same form
  // survives each render.
  const [openForm] = useState(createOpenForm)

  // Filling has to wait for the load, and does nothing if the form is not ready by then. The
  // values are set before form.all is read for startFrom. Leaving the screen closes the form.
  useEffect(() => {
    const fill = () => {
      if (!openForm.ready) return
      const { viewModel, form } = openForm.ready
      viewModel.performanceStandardsManager.setPerformanceStandards([sampleStandard])
      form.setValues(sampleValues)
      form.startFrom(form.all)
    }
    void openForm.load().then(fill)
    return () => openForm.close()
  }, [openForm])

  // The flush comes before validation and before the values are read. Any key in the result of
  // validateForm counts as an error and stops here, with the errors already shown.
  const submit = () => {
    if (!openForm.ready) return
    const { form } = openForm.ready
    form.flush()
    form.showAllErrors()
    if (Object.keys(form.validateForm()).length > 0) return
    // The last argument is the indent, so each level of nesting adds a line break and not spaces.
    dialogs.alert('Results', JSON.stringify(form.values, null, '\n'))
  }

  return (
    <FormRendererContext value={openForm}>
      <ScreenContainer screenName={sampleForm.name} showBackButton>
        <Form
          footer={
            <Button style={applyStyle('mb-4')} onPress={submit}>
              Submit
            </Button>
          }
        />
      </ScreenContainer>
    </FormRendererContext>
  )
})

export const MockSections = () => <SampleForm />
