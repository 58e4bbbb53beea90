import type { ApplicationDetails, EventJSONValue } from '../src/api/records.ts'
import { Accounts } from './accounts.ts'
import { makeEntries } from './data/entries.ts'
import type { Form } from './data/formBuilder.ts'
import type { Group } from './data/groups.ts'
import type { Person } from './data/people.ts'
import type { SiteData, SiteSettings } from './data/sites.ts'
import { noAccess, RpcException } from './refusals.ts'
import { Sessions } from './sessions.ts'

const FIRST_NEW_ID = 900_001

/** Everything that one site holds. A reset makes a new one from the same data. */
export class Organisation {
  readonly host: string
  readonly name: string
  readonly description: ApplicationDetails
  readonly settings: SiteSettings
  readonly people: Person[]
  readonly groups: Group[]
  readonly forms: Form[]
  /** Entries of event forms by id. */
  readonly entries: Map<number, EventJSONValue>
  /** Entries of profile forms by id. */
  readonly profiles = new Map<number, EventJSONValue>()
  readonly accounts: Accounts
  readonly sessions = new Sessions()
  #nextId = FIRST_NEW_ID

  constructor({ host, name, description, settings, people, groups, forms }: SiteData) {
    this.host = host
    this.name = name
    this.description = { ...description }
    this.settings = { ...settings }
    this.people = people()
    this.accounts = new Accounts(this.people, this.settings)
    this.groups = groups()
    this.forms = forms
    const formIds = new Set(forms.map((form) => form.schema.id))
    this.entries = new Map(
      makeEntries(this.people, new Date())
        .filter((entry) => formIds.has(Number(entry.formId)))
        .map((entry) => [Number(entry.id), entry]),
    )
  }

  newId(): number {
    return this.#nextId++
  }

  /** The person, when the one who asks may see them: athletes see themselves, staff see everybody. */
  person(id: number, asking: Person): Person {
    const person = this.people.find(({ user }) => user.id === id)
    if (!person || (asking.role === 'athlete' && asking !== person)) throw noAccess(`person ${id}`)
    return person
  }

  form(type: number, id: number, asking: Person): Form {
    const form = this.forms.find((candidate) => candidate.type === type && candidate.schema.id === id)
    if (!form || (form.staffOnly && asking.role === 'athlete')) throw noAccess(`form ${id}`)
    return form
  }

  /**
   * Keeps an entry and answers with it. Its rows stay exactly as they were sent; id, time of saving and universal id
   * are the server's own.
   */
  store(shelf: Map<number, EventJSONValue>, sent: EventJSONValue): EventJSONValue {
    const sentId = Number(sent.id)
    const known = shelf.get(sentId)
    if (!known && sentId > 0) throw new RpcException('NoSuchEventException', `There is no entry ${sentId}`)
    const id = known ? sentId : this.newId()
    const stored: EventJSONValue = {
      ...sent,
      id: String(id),
      updatedAt: String(Date.now()),
      uuid: known?.uuid ?? `e4b1a0d2-0000-4000-8000-${String(id).padStart(12, '0')}`,
    }
    shelf.set(id, stored)
    return stored
  }
}
