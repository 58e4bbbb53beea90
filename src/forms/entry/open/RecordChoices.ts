import { observable } from 'mobx'

import type { DatabaseRecord } from '@/api'
import type { FormValues, FormViewModel } from '@/forms/engine'
import { observeFields } from '@/state'

import { type FormState, pathAfter, readPath, type RowRemoval, withoutRow } from '../values'
import { fillFromRecord } from './fillFromRecord'
import { unaskedKeys } from './followConditions'

interface RecordChoice {
  /** What the field holds of the record. */
  value: string
  id: number
  /** Where the form holds the field's value. */
  path: string
}

/** A choice until its record is there. Its cell can move in the meantime. */
interface Fetching extends RecordChoice {
  /** What the form held when it was made. */
  before: FormValues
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
    observeFields(this, { except: ['underWay', 'viewModel', 'form', 'chosenAt'] })
    form.followRows((removal) => this.followRow(removal))
  }

  /** What is chosen for a field, and not in the form yet. */
  chosenAt(path: string) {
    return this.underWay.get(path)?.value
  }

  /** Rejects when the record can't be had. The form stays as it is in that case. */
  async choose(choice: RecordChoice, findRecord: (id: number) => Promise<DatabaseRecord | null | undefined>) {
    // What is being typed would come after what the record says, and take its place.
    this.form.flush()
    const fetching: Fetching = {
      ...choice,
      before: this.form.all,
      end: findRecord(choice.id).then((record) => this.take(fetching, record)),
    }
    this.begin(fetching)
    try {
      await fetching.end
    } catch (error) {
      if (this.isWanted(fetching)) throw error
    } finally {
      this.end(fetching)
    }
  }

  /** Resolves once the form holds all that was chosen, and rejects when some of it can't be had. */
  async settle() {
    await Promise.all([...this.underWay.values()].map(({ end }) => end))
  }

  private take(fetching: Fetching, record: DatabaseRecord | null | undefined) {
    if (!this.isWanted(fetching)) return
    const { path, value, id, before } = fetching
    const { form, viewModel } = this
    viewModel.setMostRecentlySelectedDatabaseEntryId(id)
    if (!record?.rows['0']) return
    fillFromRecord(form, record, readPath(path).rows, before, unaskedKeys({ form, viewModel }))
    form.handleChange(path, value)
  }

  /** Unless another one has been chosen since, or its row has been deleted. */
  private isWanted(fetching: Fetching) {
    return this.underWay.get(fetching.path) === fetching
  }

  private begin(fetching: Fetching) {
    this.underWay.set(fetching.path, fetching)
  }

  private end(fetching: Fetching) {
    if (this.isWanted(fetching)) this.underWay.delete(fetching.path)
  }

  private followRow(removal: RowRemoval) {
    const all = [...this.underWay.values()]
    this.underWay.clear()
    for (const fetching of all) {
      const path = pathAfter(removal, fetching.path)
      if (path === undefined) continue
      fetching.path = path
      fetching.before = withoutRow(fetching.before, removal)
      this.begin(fetching)
    }
  }
}
