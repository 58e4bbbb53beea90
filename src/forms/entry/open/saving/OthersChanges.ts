import { compareStructural } from 'mobx'

import { inTime, PATIENCE } from '@/api'
import {
  type EventRecord,
  type Field,
  type FormValues,
  type FormViewModel,
  isLockedByOthers,
  mergeChanges,
} from '@/forms/engine'

import type { FormState } from '../../values'
import type { FormFiles } from '../files/FormFiles'
import { keptSummaries } from '../linkedColumns'

/** What others save in the entry while it is open here: a save takes it over, and changes only what was changed here. */
export class OthersChanges {
  /** What was sent since the form began with its values, the newest last. It may have arrived without an answer. */
  sent: readonly FormValues[] = []
  /** Where something was chosen here that is no longer offered, as they have changed the answer that decides on it. */
  ruledOut: readonly Field[] = []
  private readonly viewModel: FormViewModel
  private readonly form: FormState
  private readonly files: Pick<FormFiles, 'asStored'>

  constructor(viewModel: FormViewModel, form: FormState, files: OthersChanges['files']) {
    this.viewModel = viewModel
    this.form = form
    this.files = files
  }

  noteSending(values: FormValues) {
    this.sent = [...this.sent, values]
  }

  /** All that was sent is stored. */
  end() {
    this.sent = []
  }

  /** Tells whether somebody has locked the entry. `linked` is what its fields link by now, by form key. */
  take(stored: EventRecord | null, linked: Partial<FormValues>) {
    const { form, viewModel } = this
    this.ruledOut = []
    if (!stored) return false
    // An entry that was new here has begun with what was sent first.
    const hasBegunThere = viewModel.savedEvent !== null || viewModel.isProfileForm
    const [before = form.initialValues, ...here] = hasBegunThere ? [form.initialValues, ...this.sent] : this.sent
    if (viewModel.isProfileForm) viewModel.openWith({ ...stored, locked: false })
    else viewModel.setEvent(stored)
    const formerly = viewModel.embeddedEventFieldNames.map((key) => [key, form.initialValues[key] ?? null])
    const there = { ...viewModel.getInitialValues(), ...Object.fromEntries(formerly), ...linked }
    // A form that was opened without a connection holds files under the names that they have here.
    const asStored = (values: FormValues) => this.files.asStored(values)
    const versions = { before: asStored(before), here: [...here, form.all].map(asStored), there }
    const taken = mergeChanges(viewModel.selectedForm, versions)
    const answered = Object.keys(form.changes).filter((key) => form.asideAt(key) === undefined)
    form.rebase(there)
    // What can't be worked out here stays as the server has it.
    const sums = keptSummaries(viewModel).map(({ safeName }) => [safeName, there[safeName] ?? null])
    const merged = { ...form.all, ...taken }
    form.setValues({ ...taken, ...linked, ...Object.fromEntries(sums) })
    // Others may have ended a question that was answered here. The answer stays, as one of theirs does that arrives after its end.
    for (const key of answered) form.takeBack(key)
    this.ruledOut = viewModel.selectedForm.formFields.filter(
      ({ isConditionalQuestion, safeName: key }) =>
        isConditionalQuestion && answered.includes(key) && !compareStructural(form.all[key], merged[key]),
    )
    const { isLocked } = this
    this.sent = []
    return isLocked
  }

  /** Whether somebody else has locked the entry: it may have been a save of this form. */
  get isLocked() {
    const { isLocked, savedEvent, selectedForm, sentEntries } = this.viewModel
    const { arrived, corrections } = sentEntries.note
    const isAnswered = this.sent.length === 0 && corrections.length === 0
    if (!isLocked || !savedEvent || isAnswered) return isLocked
    // What was first sent before the hour at which its form locks may still be sent again.
    return isLockedByOthers(savedEvent, [...arrived, ...corrections], selectedForm.settings)
  }

  /** Whether the server can have the entry. */
  get mayBeThere() {
    return this.viewModel.isProfileForm || this.viewModel.isStored || this.sent.length > 0
  }

  /**
   * The entry as the server has it now, if it does. Rejects when the server doesn't tell. `learnOffset` asks for its time offset,
   * with which the save goes on.
   */
  async read(learnOffset: () => Promise<number | undefined>) {
    const offset = this.mayBeThere ? learnOffset() : undefined
    const [stored] = await Promise.all([this.readStored(offset), offset])
    return stored
  }

  /** Nothing for an entry that the server doesn't have, or that waits here. */
  private async readStored(offset: Promise<number | undefined> | undefined): Promise<EventRecord | null> {
    const { isProfileForm, params, queueId, savedEvent, selectedForm, sentEntries, userId } = this.viewModel
    if (isProfileForm) return inTime(selectedForm.getProfileEvent({ userId }), PATIENCE, 'the server')
    const id = savedEvent?.id ?? sentEntries.note.ids.get(userId) ?? -1
    if (params.isGroupEntry || queueId !== null || id <= 0) return null
    return inTime(selectedForm.readStored(id, offset), PATIENCE, 'the server')
  }
}
