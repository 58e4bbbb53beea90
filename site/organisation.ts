import type { DatabaseRecord, EventJSONValue } from '../src/api/records.ts'
import { Accounts } from './accounts.ts'
import type { Form } from './data/formBuilder.ts'
import type { Person } from './data/people.ts'
import type { SiteData } from './data/sites.ts'
import type { StoredFile } from './readUpload.ts'
import { GroupTree } from './groupTree.ts'
import { noAccess, RpcException } from './refusals.ts'
import { SavedReports } from './SavedReports.ts'
import { Sessions } from './sessions.ts'

const FIRST_DATABASE_RECORD_ID = 30_001
const FIRST_NEW_ID = 900_001

/** A shelf of entries by id. */
export type Entries = Map<number, EventJSONValue>

const onShelf = (entries: EventJSONValue[]): Entries => new Map(entries.map((entry) => [Number(entry.id), entry]))

/** Everything that one site holds. A reset makes a new one from the same data. */
export class Organisation {
  readonly data: SiteData
  readonly host: string
  readonly name: string
  readonly description: SiteData['description']
  readonly settings: SiteData['settings']
  readonly people: Person[]
  /** Those that are there now. */
  forms: readonly Form[]
  readonly groups: GroupTree
  readonly accounts: Accounts
  readonly sessions = new Sessions()
  /** Those of event forms. */
  readonly entries: Entries
  /** Those of profile forms. */
  readonly profiles: Entries
  readonly databaseRecords: (DatabaseRecord & { formId: number; displayString: string })[]
  /** By the id of the entry that holds them, the ids of the entries linked to it. */
  readonly links: Map<number, Set<number>>
  readonly reports: SavedReports
  readonly files = new Map<number, StoredFile>()
  /** The file that each person uploaded last, until the app has read how it went. */
  readonly uploads = new Map<Person, StoredFile>()
  #nextId = FIRST_NEW_ID

  constructor(data: SiteData) {
    this.data = data
    this.host = data.host
    this.name = data.name
    this.description = { ...data.description }
    this.settings = { ...data.settings }
    this.people = data.people()
    this.forms = data.forms
    this.groups = new GroupTree(data.groups())
    this.accounts = new Accounts(this.people, this.settings)
    const { entries, profiles, links } = data.history(this.people, data.forms, new Date())
    this.entries = onShelf(entries)
    this.profiles = onShelf(profiles)
    this.links = links
    this.reports = new SavedReports(data.reports)
    this.databaseRecords = Object.entries(data.databaseRecords)
      .flatMap(([formId, rows]) => rows.map((row) => ({ formId: Number(formId), row })))
      .map(({ formId, row: { displayString, columns } }, index) => ({
        id: FIRST_DATABASE_RECORD_ID + index,
        formId,
        displayString,
        rows: { 0: columns },
      }))
  }

  newId(): number {
    return this.#nextId++
  }

  keepUpload(person: Person, upload: Omit<StoredFile, 'id'>) {
    const file = { ...upload, id: this.newId() }
    this.files.set(file.id, file)
    this.uploads.set(person, file)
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

  entry(id: number, asking: Person): EventJSONValue {
    const entry = this.entries.get(id)
    if (!entry) throw new RpcException('NoSuchEventException', `There is no entry ${id}`)
    this.person(Number(entry.userId), asking)
    return entry
  }

  /**
   * Keeps an entry and answers with it. Its rows stay exactly as they were sent; id, time of saving and universal id
   * are the server's own.
   */
  store(shelf: Entries, sent: EventJSONValue): EventJSONValue {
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
