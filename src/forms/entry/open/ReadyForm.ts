import { runInAction } from 'mobx'

import type { FormValues, FormViewModel } from '@/forms/engine'

import { fieldsToShow } from '../items'
import { conditionalFilter, FormState } from '../values'
import { clearUnofferedOptions } from './clearUnofferedOptions'
import { type CalculationRunner, FieldCalculator } from './FieldCalculator'

/** A form that can be filled in: everything is there, and its calculated fields are filled. */
export interface ReadyForm {
  viewModel: FormViewModel
  form: FormState
  calculator: FieldCalculator
}

/** The form starts with its calculated values, so nobody is asked about changes that they didn't make. */
export async function fillForm(viewModel: FormViewModel, runner: CalculationRunner): Promise<ReadyForm> {
  const form = new FormState(viewModel.getInitialValues(), (values) => validate(viewModel, values))
  const calculator = new FieldCalculator(viewModel, form, runner)
  if (viewModel.isWritable && !viewModel.isLocked) clearUnofferedOptions(viewModel, form)
  viewModel.setStatus({ name: 'Initialized' })
  await calculator.calculateFields()
  form.startFrom({ ...form.values })
  viewModel.setLoading(false)
  return { viewModel, form, calculator }
}

/** Checks every field that the form shows now, on the screen or not. */
function validate(viewModel: FormViewModel, values: FormValues) {
  const { selectedForm, params } = viewModel
  runInAction(() => {
    for (const section of selectedForm.sections) {
      const isShown = params.isGroupEntry || conditionalFilter(values, section.applicableWhen ?? {})
      for (const { name, applicableWhen } of fieldsToShow(section, params.isGroupEntry)) {
        const isVisible = isShown && (params.isGroupEntry || conditionalFilter(values, applicableWhen ?? {}))
        viewModel.setFieldVisibility(name, isVisible)
      }
    }
  })
  return viewModel.validationSchema().validate(values)
}
