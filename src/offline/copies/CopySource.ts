import {
  type DatabaseRecord,
  type FormSchema,
  FormType,
  IFormService,
  isRefusal,
  isSilence,
  IUserDefinedDatabaseService,
  logFailure,
  readJSON,
  readRecord,
  type UserRecord,
} from '@/api'
import { readFilePairs } from '@/files'
import { fieldType, getTranslationsForCurrentForm, klFormToSimpleJSON, UPLOAD_FIELD_TYPES } from '@/forms/engine'
import { parseLanguage } from '@/i18n'
import type { OfflineDatabase, OfflineForm } from '@/storage'

import { askServer, type Connection } from '../askServer'
import { missing } from '../failures'
import { fetchInjuryCodes } from './injuryCodes'
import { readLinks } from './readCopy'

/** A database as the server has it. Which forms use it, the device knows. */
export interface FetchedDatabase {
  copy: Omit<OfflineDatabase, 'formsInUse'>
  /** The files that its records hold. */
  filePairs: readonly string[]
}

/** With more records, all that the user may read come at once. */
const MOST_SINGLE_RECORDS = 100
const RECORDS_AT_ONCE = 20

const fieldsOf = (schema: FormSchema) => klFormToSimpleJSON(schema).sections.flatMap(({ fields }) => fields ?? [])

/** The databases that a form's fields choose from. */
const databaseIdsOf = (schema: FormSchema) => {
  const ids = fieldsOf(schema).map(({ properties }) => Number(properties?.['database-form-actual-id'] ?? -1))
  return [...new Set(ids.filter((id) => id > 0))]
}

function filePairsOf(schema: FormSchema, records: readonly DatabaseRecord[]) {
  const names = fieldsOf(schema)
    .filter(({ formItemType }) => UPLOAD_FIELD_TYPES.includes(formItemType))
    .map(({ name }) => name)
  const rows = records.flatMap((record) => Object.values(record.rows))
  return [...new Set(rows.flatMap((row) => names.flatMap((name) => readFilePairs(row[name] ?? ''))))]
}

const localeOf = ({ translations }: OfflineForm): unknown =>
  readRecord<{ locale: unknown }>(readJSON(translations)).locale

/** Fetches what copies are made of. What several forms have in common is asked for once. */
export class CopySource {
  private readonly connection: Connection
  private readonly user: UserRecord | undefined
  private readonly answers = new Map<string, Promise<unknown>>()

  constructor(connection: Connection, user: UserRecord | undefined) {
    this.connection = connection
    this.user = user
  }

  /** The ids of the forms that the user may fill in. An absent list isn't an empty one: it rejects. */
  async fetchFormIds() {
    const forms = await askServer(this.connection, IFormService.getSummaryList(FormType.EVENT))
    if (!Array.isArray(forms)) throw missing('The list of forms')
    return new Set(forms.map(({ id }) => id))
  }

  async fetchSchema(type: FormType, id: number) {
    const schema = await this.once(`${type}/${id}`, () => IFormService.getById(type, id))
    if (!schema) throw missing(`The form ${id}`)
    return schema
  }

  /**
   * The forms whose entries are only added in those of this one. Nobody can choose them, so they come with it, as far as the
   * server gives them to this user.
   */
  async fetchLinkedForms(schema: FormSchema) {
    const { isForLinksOnly, linkedFormIds } = readLinks(schema)
    const linked = await Promise.all(
      (isForLinksOnly ? [] : linkedFormIds).map((id) =>
        this.fetchSchema(FormType.EVENT, id).catch((error: unknown) => {
          if (isSilence(error)) throw error
          return null
        }),
      ),
    )
    return linked.filter((form) => form !== null).filter((form) => readLinks(form).isForLinksOnly)
  }

  /** Gives the copy itself while neither the form nor the user's language has changed. */
  async fetchForm(schema: FormSchema, copy: OfflineForm | undefined): Promise<OfflineForm> {
    const { id, name } = schema
    if (copy?.schema === JSON.stringify(schema) && localeOf(copy) === parseLanguage(this.user?.language)) return copy
    const translations = await askServer(this.connection, getTranslationsForCurrentForm('event', id, this.user))
    return { id, name, schema: JSON.stringify(schema), translations: JSON.stringify(translations) }
  }

  /** Without those that can't be had now: the form works without them. */
  async fetchDatabases(schema: FormSchema) {
    const databaseIds = databaseIdsOf(schema)
    const fetched = await Promise.all(
      databaseIds.map((id) =>
        this.fetchDatabase(id).catch((error: unknown) => {
          logFailure(`[OFFLINE] The database ${id}`, error)
          return null
        }),
      ),
    )
    return { databaseIds, databases: fetched.filter((database) => database !== null) }
  }

  /** Nothing for a form that asks for none, and where they can't be had now. */
  async fetchInjuryCodes(schema: FormSchema) {
    if (!fieldsOf(schema).some(({ formItemType }) => fieldType(formItemType)?.holds === 'osiicsInjuries')) return []
    return this.once('injury codes', fetchInjuryCodes).catch((error: unknown) => {
      logFailure('[OFFLINE] The codes of injuries', error)
      return []
    })
  }

  private async fetchDatabase(id: number): Promise<FetchedDatabase> {
    const schema = await this.fetchSchema(FormType.DATABASE, id)
    const reply = await this.once(`suggestions/${id}`, () => IUserDefinedDatabaseService.getSuggestions({}, id))
    if (!reply) throw missing(`The database ${id}`)
    const suggestions = (reply.suggestions ?? []).map(({ value }) => ({
      value: { id: value.id, displayString: value.displayString },
    }))
    const whole = await this.fetchRecords(suggestions.map(({ value }) => value.id))
    // The others are those of tables, which no field is filled from.
    const records = whole.map((record) => ({ id: record.id, rows: { 0: record.rows['0'] ?? {} } }))
    return {
      copy: { id, name: schema.name, schema: JSON.stringify(schema), suggestions, records },
      filePairs: filePairsOf(schema, whole),
    }
  }

  private async fetchRecords(ids: readonly number[]) {
    const wanted = new Set(ids)
    const records: DatabaseRecord[] = []
    if (ids.length > MOST_SINGLE_RECORDS) {
      const all = await this.once('records', () => IUserDefinedDatabaseService.downloadAll())
      if (!all) throw missing('The records of databases')
      records.push(...all.filter(({ id }) => wanted.has(id)))
    } else {
      for (let start = 0; start < ids.length; start += RECORDS_AT_ONCE) {
        const batch = ids.slice(start, start + RECORDS_AT_ONCE)
        const found = await Promise.all(batch.map((id) => this.fetchRecord(id)))
        records.push(...found.filter((record) => record !== null))
      }
    }
    return records
  }

  /** Nothing for one that the server keeps back. After any other failure the copy would lack records: it rejects. */
  private async fetchRecord(id: number) {
    try {
      return (await askServer(this.connection, IUserDefinedDatabaseService.findById(id))) ?? null
    } catch (error) {
      if (isRefusal(error)) return null
      throw error
    }
  }

  private once<Answer>(key: string, ask: () => Promise<Answer>) {
    const known = this.answers.get(key)
    // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- each key stands for one question
    const answer = (known as Promise<Answer> | undefined) ?? askServer(this.connection, ask())
    this.answers.set(key, answer)
    return answer
  }
}
