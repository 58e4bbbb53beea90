import { type EventJSONValue, IProfileService } from '@/api'
import { type FormSummary, NOT_SAVED } from '@/forms/engine'
import type { ConnectedVendor } from '@/navigation'
import { askServer, type Connection } from '@/offline'
import { Fetched, observeFields } from '@/state'

import { INTEGRATIONS } from './integrations'

interface ConnectedAppParts {
  readonly forms: { readonly tokenForms: readonly Pick<FormSummary, 'id' | 'name'>[] }
  readonly offline: Connection
  readonly user: {
    readonly user: { readonly id: number } | null
    hasPermission(name: 'Profile Data'): boolean
  }
}

/**
 * The user's connection with the app of one vendor. The server keeps the vendor's tokens in a profile form of the user:
 * there is a connection as long as all of them are there.
 */
export class ConnectedApp {
  /** The user's entries of all profile forms. */
  private readonly records = new Fetched<readonly EventJSONValue[]>('[CONNECTED APPS]')
  private readonly vendor: ConnectedVendor
  private readonly parts: ConnectedAppParts

  constructor(vendor: ConnectedVendor, parts: ConnectedAppParts) {
    this.vendor = vendor
    this.parts = parts
    observeFields(this, { except: ['records', 'parts', 'vendor'] })
  }

  get profileForm() {
    const [name] = INTEGRATIONS[this.vendor].formNames
    return this.parts.forms.tokenForms.filter((form) => form.name === name)
  }

  get isConnectionAvailable() {
    return this.profileForm.length > 0 && this.parts.user.hasPermission('Profile Data')
  }

  get profileFormField() {
    const [form] = this.profileForm
    return form && this.known?.find(({ formId }) => Number(formId) === form.id)
  }

  get isKnown() {
    return this.known !== null
  }

  /** Why the connection isn't known, if the server was asked for it. */
  get failure() {
    return this.records.failure
  }

  get isAppConnected() {
    const tokens = firstRow(this.profileFormField)
    return this.tokenNames.every((name) => Boolean(tokens[name]))
  }

  /** Asks the server for the connection. What was known before stays until the answer is there. */
  read() {
    const { offline, user } = this.parts
    return this.records.fetch(
      async () => (await askServer(offline, IProfileService.findAll(user.user?.id ?? -1)))?.profiles ?? [],
    )
  }

  /** Has the server forget the vendor's tokens. Rejects when they are still there. */
  async disableConnectedApp() {
    const record = this.profileFormField
    if (!record) return
    const row = firstRow(record)
    const blank = Object.fromEntries(this.tokenNames.filter((name) => name in row).map((name) => [name, '']))
    const changed = { ...record, rows: { ...record.rows, 0: { ...row, ...blank } } }
    const failure = await askServer(this.parts.offline, IProfileService.save(record.formId, changed)).then(
      () => NOT_SAVED,
      (error: unknown) => error,
    )
    // An answer can get lost, and one that came proves nothing: the record tells.
    await this.read()
    if (this.isAppConnected) throw failure
  }

  /** Somebody may have connected or disconnected the app since the last answer. */
  private get known() {
    return this.failure ? null : this.records.value
  }

  private get tokenNames(): readonly string[] {
    return INTEGRATIONS[this.vendor].fieldName
  }
}

const firstRow = (record: EventJSONValue | undefined): EventJSONValue['rows'][string] => record?.rows[0] ?? {}
