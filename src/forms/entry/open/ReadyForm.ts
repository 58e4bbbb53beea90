import { runInAction } from 'mobx'

import type { Field, FormValues, FormViewModel, Section } from '@/forms/engine'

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

/** Checks every field that the form shows now, on the screen or not. Nobody could mend what is wrong in a hidden one. */
function validate(viewModel: FormViewModel, values: FormValues) {
  const { selectedForm, params } = viewModel
  const holds = ({ applicableWhen }: Section | Field) =>
    params.isGroupEntry || conditionalFilter(values, applicableWhen)
  runInAction(() => {
    for (const section of selectedForm.sections) {
      const isShown = holds(section)
      for (const field of fieldsToShow(section, params.isGroupEntry)) {
        const isVisible = isShown && field.properties.visibility !== 'Hidden' && holds(field)
        viewModel.setFieldVisibility(field.name, isVisible)
      }
    }
  })
  return viewModel.validationSchema().validate(values)
}
