import type { EventJSONValue } from '@/api'
import { readFilePairs } from '@/files'
import { HttpFailure } from '@/platform/http'
import { createHttpClient, readReply, type WireReply, type WireRequest } from '@/platform/http/client'
import { answerRequests } from '@/platform/http/double'
import { loseConnection, regainConnection } from '@/platform/network/double'
import { deliverUploads, startedUploads, type UploadRequest } from '@/platform/transfer/double'

import { changeForm } from '../../site/control'
import type { Chance } from '../../site/data/chance'
import { EVENT, type Field, field, fieldsOf, type Form, form, section } from '../../site/data/formBuilder'
import { sites } from '../../site/data/sites'
import { Organisation } from '../../site/organisation'
import type { SiteRequest } from '../../site/request'
import { answer } from '../../site/site'
import { formOf } from '../demonstrationSite'

export const DIARY = 501
export const LOAD = 502

export const FILE_FIELDS = ['Photo', 'Letters'] as const

const northside = sites.find(({ name }) => name === 'northside')

const diaries = [DIARY, LOAD].map((id) =>
  form(EVENT, id, id === DIARY ? 'Diary' : 'Load', {}, [
    section('Today', {}, [
      field('Single Line Text', 'Note'),
      field('Number', 'Minutes'),
      field('Date', 'Goal'),
      field('Single Line Text', 'Remark'),
      field('Image', 'Photo'),
      field('Documents', 'Letters'),
    ]),
  ]),
)

export interface Plan {
  forms?: readonly Form[]
  /** Milliseconds by which its clock is ahead. */
  timezoneOffset?: number
}

interface FormChange {
  newField?: string | Field
  /** The name of the field that the new one follows. */
  behind?: string
  /** By their names. Null takes a field out. */
  fields?: Readonly<Record<string, Partial<Field> | null>>
  isWithdrawn?: boolean
}

/** How likely it is that a request or its answer gets lost, or that the site fails. */
const BAD_LINE = { lostCall: 0.1, lostAnswer: 0.25, outage: 0.05 }

/** The demonstration site behind a line that somebody else's microwave oven stands beside. */
export class SimulatedSite {
  private readonly organisation: Organisation
  private readonly chance: Chance
  private readonly note: (text: string) => void
  private isLineBad = false
  private isUp = true
  /** Of the connection. What is on its way then is lost, also when that is back at once. */
  private losses = 0
  private underWay = 0
  /** The app that is running; null between its end and the next start. */
  private app: object | null = null

  /** `note` hears of every call that has to do with entries. */
  constructor(chance: Chance, note: (text: string) => void, { forms = diaries, timezoneOffset = 0 }: Plan = {}) {
    if (!northside) throw new Error('There is no demonstration site')
    this.organisation = new Organisation({
      ...northside,
      description: { ...northside.description, timezoneOffset },
      forms: [...forms],
      history: () => ({ entries: [], profiles: [], links: new Map() }),
    })
    this.chance = chance
    this.note = note
    const client = createHttpClient((request) => this.exchange(request))
    answerRequests((request) => client.send(request))
    startedUploads.length = 0
    deliverUploads((request) => this.takeFile(request))
    regainConnection()
  }

  get isConnected() {
    return this.isUp
  }

  get isReliable() {
    return this.isUp && !this.isLineBad
  }

  connect() {
    this.isUp = true
    regainConnection()
  }

  disconnect() {
    this.isUp = false
    this.losses += 1
    loseConnection()
  }

  worsenLine(isBad: boolean) {
    this.isLineBad = isBad
  }

  endSessions() {
    this.organisation.sessions.endAll()
  }

  /** What the app had sent before its end may arrive all the same. */
  setApp(app: object | null) {
    this.app = app
  }

  changeForm(id: number, change: FormChange) {
    changeForm(this.organisation, { id, ...change })
  }

  fieldsOf(formId: number) {
    const found = this.organisation.forms.find(({ schema }) => schema.id === formId)
    return found ? fieldsOf(found) : []
  }

  /** Changes nothing but a text. */
  rewordForm(id: number, instructions: string) {
    const [holder] = this.organisation.forms.find(({ schema }) => schema.id === id)?.schema.children ?? []
    const sections = holder?.children.map((part) => Object.assign({}, part, { instructions }))
    changeForm(this.organisation, { id, sections })
  }

  /** No request and no answer is on its way. */
  get isQuiet() {
    return this.underWay === 0
  }

  /** As staff would, at a computer. */
  change(id: number, changesOf: (entry: EventJSONValue) => Partial<EventJSONValue>) {
    const entry = this.organisation.entries.get(id)
    if (!entry) return
    this.organisation.entries.set(id, { ...entry, ...changesOf(entry), updatedAt: String(Date.now()) })
  }

  /** An entry about the same person, at the same time. */
  addLinked(holder: EventJSONValue, formId: number, texts: Readonly<Record<string, string>>) {
    const { entries, links } = this.organisation
    const entry = this.organisation.store(entries, { ...holder, id: '-1', formId: String(formId), rows: { 0: texts } })
    const holderId = Number(holder.id)
    links.set(holderId, new Set(links.get(holderId)).add(Number(entry.id)))
  }

  linkedBy(holderId: number) {
    const ids = this.organisation.links.get(holderId) ?? new Set()
    return [...ids].flatMap((id) => this.organisation.entries.get(id) ?? [])
  }

  delete(id: number) {
    this.organisation.entries.delete(id)
  }

  get entries() {
    return [...this.organisation.entries.values()]
  }

  /** What it holds, by the text of the note. */
  get notes() {
    return this.entries.map(({ id, userId, rows }) => ({
      id: Number(id),
      userId: Number(userId),
      text: rows['0']?.['Note'] ?? '',
      minutes: Number(rows['0']?.['Minutes']),
      remark: rows['0']?.['Remark'] || '',
      times: ['_datetimestring_', '_starttimestring_', 'Goal_dateformatstring_']
        .map((name) => rows['0']?.[name])
        .join(' '),
      files: FILE_FIELDS.flatMap((name) => readFilePairs(rows['0']?.[name] ?? '')).map((pair) => this.contentOf(pair)),
    }))
  }

  private contentOf(pair: string) {
    return this.organisation.files.get(Number(pair.split('|')[0]))?.content.toString() ?? `nothing for ${pair}`
  }

  private exchange({ address, method, headers, body }: WireRequest) {
    const { hostname, pathname, searchParams } = new URL(address)
    return this.carry({
      method,
      host: hostname,
      path: pathname,
      query: Object.fromEntries(searchParams),
      headers: Object.fromEntries(Object.entries(headers).map(([name, text]) => [name.toLowerCase(), text])),
      body: body === null ? undefined : JSON.parse(body),
      isRelayed: false,
    })
  }

  private async takeFile({ address, parts }: UploadRequest) {
    const { host, pathname: path } = new URL(address)
    const { headers, body } = formOf(parts)
    const request = { method: 'POST', host, path, query: {}, headers, body: Buffer.from(body), isRelayed: false }
    readReply(await this.carry(request))
  }

  private async carry(request: SiteRequest): Promise<WireReply> {
    this.underWay += 1
    try {
      const { app } = this
      if (!app) return new Promise(() => {})
      await this.travel()
      if (this.app !== app && this.chance.happens(0.5)) return new Promise(() => {})
      if (this.isLineBad && this.chance.happens(BAD_LINE.lostCall)) throw await this.silence()
      if (request.host !== this.organisation.host) return { status: 200, headers: {}, text: '' }
      if (this.isLineBad && this.chance.happens(BAD_LINE.outage)) return { status: 503, headers: {}, text: 'Outage' }
      const reply = await answer(this.organisation, request, () => {})
      if (/event\/(save|getEventsForUsers)|fileupload$/.test(request.path)) {
        const sent = Buffer.isBuffer(request.body) ? request.body.toString() : JSON.stringify(request.body)
        const [text = ''] = /entry \d+, text \d+|file \d+\.jpg/.exec(sent) ?? []
        this.note(`  ${request.path.split('/').at(-1)} ${text} ${reply.body.toString().slice(0, 60)}`)
      }
      await this.travel()
      if (this.app !== app) return new Promise(() => {})
      if (this.isLineBad && this.chance.happens(BAD_LINE.lostAnswer)) throw await this.silence()
      const texts = Object.entries(reply.headers).map(([name, text]) => [name, String(text)])
      return { status: reply.status, headers: Object.fromEntries(texts), text: reply.body.toString() }
    } finally {
      // Whatever never comes back is none, either.
      this.underWay -= 1
    }
  }

  /** Takes its time. The connection may go in the middle of it, and so may the app. */
  private async travel() {
    const { losses } = this
    await pause(this.chance.between(1, this.isLineBad ? 5000 : 500))
    if (!this.isUp || losses < this.losses) throw new HttpFailure('Network request failed')
  }

  private async silence() {
    await pause(this.chance.between(1000, 20_000))
    return new HttpFailure('The request timed out.')
  }
}

const pause = (milliseconds: number) => new Promise<void>((resolve) => void setTimeout(resolve, milliseconds))
