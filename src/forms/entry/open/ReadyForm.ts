import type { FormValues, FormViewModel } from '@/forms/engine'

import { FormState } from '../values'
import { clearUnofferedOptions } from './clearUnofferedOptions'
import { EntryLinks } from './EntryLinks'
import { setUnaskedAside } from './followConditions'
import { type CalculationRunner, FieldCalculator } from './FieldCalculator'
import { FormFiles } from './files/FormFiles'
import type { FormSources } from './formRequest'
import { RecordChoices } from './RecordChoices'
import { OthersChanges } from './saving/OthersChanges'
import { TimeChanges } from './TimeChanges'

/** A form that can be filled in: everything is there, and its calculated fields are filled. */
export interface ReadyForm {
  viewModel: FormViewModel
  form: FormState
  calculator: FieldCalculator
  times: TimeChanges
  records: RecordChoices
  files: FormFiles
  links: EntryLinks
  others: OthersChanges
  /** It has taken the place of the same form before a change, with all that was typed there. */
  isRenewed?: boolean
}

/** Sums can ask for what changes them, and would never rest. */
const MOST_TURNS = 3

/** The form starts with its calculated values, so nobody is asked about changes that they didn't make. */
export async function fillForm(
  viewModel: FormViewModel,
  runner: CalculationRunner,
  sources: FormSources,
): Promise<ReadyForm> {
  const form = new FormState<FormValues>(viewModel.getInitialValues(), viewModel.validationSchema().validate)
  const calculator = new FieldCalculator(viewModel, form, runner)
  const followQuestions = setUnaskedAside({ viewModel, form })
  await calculator.calculateFields()
  for (let turn = 0; turn < MOST_TURNS; turn++) {
    // What is asked, and what a question offers, may follow from a calculated field, and another field from what was chosen.
    const { all } = form
    if (!viewModel.isReadOnly) clearUnofferedOptions(viewModel, form)
    followQuestions()
    if (form.all === all) break
    await calculator.calculateFields()
  }
  form.startFrom(form.all)
  const times = new TimeChanges(viewModel, form)
  const records = new RecordChoices(viewModel, form)
  const files = new FormFiles(viewModel, form, sources)
  const links = new EntryLinks(viewModel, form, sources)
  const others = new OthersChanges(viewModel, form, files)
  return { viewModel, form, calculator, times, records, files, links, others }
}
