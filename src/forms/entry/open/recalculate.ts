import { type FormSchema, logFailure } from '@/api'
import {
  asFormValues,
  createFormViewModel,
  type Event,
  EventForm,
  type FormValues,
  klFormToSimpleJSON,
  unescapedName,
} from '@/forms/engine'

import { FormState } from '../values'
import { findPerson } from './askAtOnce'
import { type CalculationRunner, FieldCalculator } from './FieldCalculator'
import { findLinks } from './findLinks'
import type { FormSources } from './formRequest'

/**
 * An entry that nobody has open, with what follows from its values: somebody else's changes have come into it on its way to
 * the server. Rejects only when the server can't be asked whom it is about: it's sent again then, and nobody would mend its
 * sums later. Whatever else fails, it goes with those that it had.
 */
export async function recalculate(
  event: Event,
  formSchema: FormSchema,
  sources: FormSources,
  runner: CalculationRunner,
): Promise<Event> {
  const { applicationId, userId, formId } = event
  const selectedForm = new EventForm(klFormToSimpleJSON(formSchema))
  const { user } = sources.user
  if (!user || !selectedForm.formFields.some(({ isCalculated }) => isCalculated)) return event
  const person = await findPerson(userId, { isOfflineEntry: true }, user, sources)
  try {
    const links = await findLinks(event.id, selectedForm, sources)
    const viewModel = await createFormViewModel({
      formSchema,
      eventFormModel: selectedForm,
      formattedEvent: event.with({ values: { ...event.values, ...links } }),
      eventIsAboutUser: person,
      formId,
      userId,
      enteredById: user.id,
      applicationId,
      user,
      isGroupEntry: false,
      restrictionPolicies: [],
      translations: {},
    })
    // As the entry has them: an open form would close the gaps of its tables, and the sums would land in other rows.
    const form = new FormState<FormValues>(asFormValues(viewModel.openedEvent))
    const calculator = new FieldCalculator(viewModel, form, runner)
    calculator.plan()
    const [failure] = await calculator.settle()
    if (failure) throw failure
    const results = viewModel.fieldsToBeCalculated.map((key) => [unescapedName(key), form.all[key]])
    return event.with({ values: { ...event.values, ...Object.fromEntries(results) } })
  } catch (error) {
    logFailure('The sums of an entry that others have changed', error)
    return event
  }
}
