import { makeAutoObservable, observable } from 'mobx'

import type { DatabaseRecord } from '@/api'
import type { CellCoords, FormValues, FormViewModel } from '@/forms/engine'

import type { FormState } from '../values'
import { fillFromRecord } from './fillFromRecord'

interface RecordChoice {
  /** What the field holds of the record. */
  value: string
  id: number
  /** Where the form holds the field's value. */
  path: string
  coords?: CellCoords | undefined
}

interface Fetching {
  value: string
  end: Promise<void>
}

/** Takes chosen records of databases into the form. The server has to be asked for what they say; a save waits for that. */
export class RecordChoices {
  /** By path. */
  private readonly underWay = observable.map<string, Fetching>({}, { deep: false })
  private readonly viewModel: FormViewModel
  private readonly form: FormState

  constructor(viewModel: FormViewModel, form: FormState) {
    this.viewModel = viewModel
    this.form = form
    makeAutoObservable<this, 'underWay' | 'viewModel' | 'form'>(this, {
      underWay: false,
      viewModel: false,
      form: false,
      chosenAt: false,
    })
  }

  /** What is chosen for a field, and not in the form yet. */
  chosenAt(path: string) {
    return this.underWay.get(path)?.value
  }

  /** Rejects when the record can't be had. The form stays as it is in that case. */
  async choose(choice: RecordChoice, findRecord: (id: number) => Promise<DatabaseRecord | null | undefined>) {
    const { path, value, id } = choice
    // What is being typed would come after what the record says, and take its place.
    this.form.flush()
    const before = this.form.all
    const fetching: Fetching = {
      value,
      end: findRecord(id).then((record) => this.take(choice, record, { fetching, before })),
    }
    this.begin(path, fetching)
    try {
      await fetching.end
    } catch (error) {
      if (this.underWay.get(path) === fetching) throw error
    } finally {
      this.end(path, fetching)
    }
  }

  /** Resolves once the form holds all that was chosen, and rejects when some of it can't be had. */
  async settle() {
    await Promise.all([...this.underWay.values()].map(({ end }) => end))
  }

  private take(
    { path, value, id, coords }: RecordChoice,
    record: DatabaseRecord | null | undefined,
    { fetching, before }: { fetching: Fetching; before: FormValues },
  ) {
    // Another one has been chosen since.
    if (this.underWay.get(path) !== fetching) return
    this.viewModel.setMostRecentlySelectedDatabaseEntryId(id)
    if (!record?.rows['0']) return
    fillFromRecord(this.form, record, coords, before)
    this.form.handleChange(path, value)
  }

  private begin(path: string, fetching: Fetching) {
    this.underWay.set(path, fetching)
  }

  private end(path: string, fetching: Fetching) {
    if (this.underWay.get(path) === fetching) this.underWay.delete(path)
  }
}
