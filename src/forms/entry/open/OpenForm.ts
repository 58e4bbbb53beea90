import { when } from 'mobx'

import { FormType, logFailure } from '@/api'
import type { Field } from '@/forms/engine'
import { observeFields } from '@/state'
import type { LinkingField, UnfinishedKey } from '@/storage'

import type { CalculationRunner } from './FieldCalculator'
import { followChanges } from './followChanges'
import { followClock } from './followClock'
import { type FormRequest, type FormSources, isGroupEntry } from './formRequest'
import type { IsWanted } from './askAtOnce'
import { loadForm } from './loadForm'
import { hasFormChanged } from './hasFormChanged'
import { fillForm, type ReadyForm } from './ReadyForm'
import type { SaveOptionKey } from './saving/saveOptions'
import { Saving } from './saving/Saving'
import { describeScreen, moveInto } from './unfinished'

/** A signature that the user is about to give. */
export interface Signing {
  /** What is signed. */
  label: string
  onSignatureComplete: (signature: string) => void
}

/** One form on the screen, from the first request until it is left. */
export class OpenForm {
  readonly request: FormRequest
  ready: ReadyForm | null = null
  /** Why the form could not be opened. */
  failure: unknown = null
  /** Off while a finger zooms or draws in a field. */
  scrollEnabled = true
  showLockedFieldToastie = false
  signing: Signing | null = null
  /** The key of the field where the user is to go on. */
  wantedField: string | null = null
  /** Under which the device keeps what is typed. */
  unfinishedKey: UnfinishedKey
  /** How the form is saved, once it can be filled in. */
  saving: Saving | null = null
  private run: object | null = null
  private onNamed = (_name: string) => {}
  private stopFollowing = () => {}
  private readonly sources: FormSources | null
  private readonly runner: CalculationRunner | null

  /** Without its sources it stays empty. */
  constructor(request: FormRequest, sources: FormSources | null, runner: CalculationRunner | null) {
    this.request = request
    this.unfinishedKey = request.unfinishedKey ?? `unfinished/${Date.now()}`
    this.sources = sources
    this.runner = runner
    // Entries lock as time goes by, so what depends on it is worked out each time.
    observeFields(this, { except: ['request', 'run', 'onNamed', 'stopFollowing', 'sources', 'runner', 'isPreview'] })
  }

  get viewModel() {
    return this.ready?.viewModel ?? null
  }

  /** The entry can only be looked at. */
  get isPreview() {
    return this.viewModel?.isReadOnly ?? true
  }

  get isProfileForm() {
    return this.request.formType === FormType.PROFILE
  }

  get isGroupEntry() {
    return isGroupEntry(this.request)
  }

  setScrollEnabled(isEnabled: boolean) {
    this.scrollEnabled = isEnabled
  }

  setShowLockedFieldToastie(isShown: boolean) {
    this.showLockedFieldToastie = isShown
  }

  setWantedField(key: string | null) {
    this.wantedField = key
  }

  setSigning(signing: Signing | null) {
    this.signing = signing
  }

  /** Somebody goes on with what they had typed into this form before. */
  takeUp(unfinishedKey: UnfinishedKey) {
    this.unfinishedKey = unfinishedKey
  }

  /** For a new entry that the field is to link. */
  linkFrom({ name }: Field): LinkingField | undefined {
    const { ready, request, unfinishedKey } = this
    return ready ? { form: describeScreen(ready, request), unfinishedKey, fieldName: name } : undefined
  }

  /** `onNamed` learns the form's title as soon as it is known. */
  async load(onNamed = this.onNamed) {
    this.onNamed = onNamed
    this.close()
    const run = {}
    const isWanted = () => this.run === run
    this.start(run)
    if (!this.sources || !this.runner) return
    // An entry that waits here may have been sent before the form is there to hold its files.
    const waiting = this.sources.queue.unsent.map(({ data }) => data)
    const releaseCopies = this.sources.queue.copies.hold(() => waiting)
    try {
      const viewModel = await loadForm(this.request, this.sources, { onNamed, isWanted })
      if (!isWanted()) return
      const ready = await fillForm(viewModel, this.runner, this.sources)
      if (isWanted()) this.publish(ready)
      else await ready.files.close()
    } catch (error) {
      if (!isWanted()) return
      logFailure(`The form ${this.request.formId} could not be opened`, error)
      this.fail(error)
    } finally {
      releaseCopies()
    }
  }

  /** What the save button does, and every other control that saves. Without an option, the user may have to choose. */
  save(option?: SaveOptionKey) {
    return this.saving?.save(option)
  }

  close() {
    this.run = null
    this.stopFollowing()
    this.saving?.stop()
    this.ready?.calculator.stop()
    this.closeFiles().catch((error: unknown) => logFailure('Some files of the form are still here', error))
  }

  private async closeFiles() {
    const { ready, saving } = this
    // A save that is under way needs them.
    await when(() => saving?.phase !== 'saving')
    await ready?.files.close()
  }

  private start(run: object) {
    this.run = run
    this.ready = null
    this.saving = null
    this.failure = null
  }

  private publish(ready: ReadyForm) {
    this.follow(ready)
    this.saving = this.sources && new Saving(ready, this.request, this.sources, (isWanted) => this.renew(isWanted))
  }

  private follow(ready: ReadyForm) {
    const stops = [followChanges(ready), ready.links.follow()]
    if (!this.request.incomingDate) {
      const isSaving = () => this.saving?.isBusy ?? false
      stops.push(followClock(ready, isSaving, () => void this.openAnew(ready)))
    }
    this.stopFollowing = () => stops.forEach((stop) => stop())
    this.ready = ready
  }

  /** For a new entry that nobody has touched: the next one may find another form. */
  private async openAnew(ready: ReadyForm) {
    const hasChanged = this.sources && (await hasFormChanged(ready.viewModel, this.request, this.sources))
    if (hasChanged && this.ready === ready && !ready.form.dirty && !this.saving?.isBusy) await this.load()
  }

  /** The form has changed since it was opened, so what it holds moves to the form as it is now. */
  private async renew(isWanted: IsWanted) {
    const { ready: former, run, runner, sources } = this
    if (!former || !runner || !sources) throw new Error('The form is not open')
    const isStillWanted = () => this.run === run && isWanted()
    const { eventId, isOfflineEntry } = describeScreen(former, this.request)
    const request = { ...this.request, eventId, isOfflineEntry }
    const viewModel = await loadForm(request, sources, { onNamed: () => {}, isWanted: isStillWanted })
    const ready = { ...(await fillForm(viewModel, runner, sources)), isRenewed: true }
    if (!isStillWanted()) {
      await ready.files.close()
      throw new Error('Nobody waits for the form any more')
    }
    this.stopFollowing()
    former.calculator.stop()
    // Its files go on in the new one.
    const isClosed = former.files.close()
    this.follow(ready)
    moveInto(ready, former, this.request)
    await isClosed.catch((error: unknown) => logFailure('Some files of the form are still here', error))
    return ready
  }

  private fail(error: unknown) {
    this.failure = error
  }
}
