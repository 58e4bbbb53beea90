import { isRecord } from './arguments.ts'
import { crowd } from './data/crowd.ts'
import { type Field, field, fieldsOf, type Form, type Section } from './data/formBuilder.ts'
import type { Organisation } from './organisation.ts'
import { type SiteReply, type SiteRequest, jsonReply, textReply } from './request.ts'

/** What a test wants to happen to the next calls of an operation. */
export interface Fault {
  /** "service/operation" or a path below the site; a "*" at the end stands for anything. */
  operation: string
  /** Calls left; every call when absent. 0 takes back what was planned for the operation. */
  times?: number
  /** With a status or a body the site has no part in the reply. */
  status?: number
  body?: unknown
  headers?: Record<string, string>
  /** Milliseconds before the call is dealt with. */
  delay?: number
  /** Milliseconds between the site's work and its answer. */
  replyDelay?: number
  /** Cuts the connection: at once, or ("reply") after the site has done its work. */
  drop?: boolean | 'reply'
}

export const isFault = (value: unknown): value is Fault => isRecord(value) && typeof value['operation'] === 'string'

export interface LoggedRequest extends SiteRequest {
  /** 0 when the connection was cut, and while the reply is under way. */
  status: number
}

/** The kept log ends somewhere, so that a site may run for weeks. */
const LOG_LIMIT = 20_000

export class Control {
  log: LoggedRequest[] = []
  /** The oldest comes first. */
  faults: Fault[] = []

  record(request: SiteRequest): LoggedRequest {
    if (this.log.length >= LOG_LIMIT) this.log.splice(0, LOG_LIMIT / 2)
    const body = Buffer.isBuffer(request.body) ? `${request.body.length} bytes` : request.body
    const logged = { ...request, body, status: 0 }
    this.log.push(logged)
    return logged
  }

  plan(fault: Fault) {
    if (fault.times === 0) this.faults = this.faults.filter(({ operation }) => operation !== fault.operation)
    else this.faults.push(fault)
  }

  /** The fault that this call meets. Taking it uses it up. */
  takeFault(names: readonly string[]): Fault | undefined {
    const fault = this.faults.find(({ operation }) => names.some((name) => matches(operation, name)))
    if (fault?.times !== undefined && --fault.times <= 0) this.faults.splice(this.faults.indexOf(fault), 1)
    return fault
  }

  reset() {
    this.log = []
    this.faults = []
  }
}

const matches = (wanted: string, name: string): boolean => {
  const pattern = wanted.replace(/^\/+/, '')
  return pattern.endsWith('*') ? name.startsWith(pattern.slice(0, -1)) : name === pattern
}

/** What the caller gets in place of the site's reply, if anything. */
export const faultReply = ({ status, body }: Fault): SiteReply | undefined => {
  if (status === undefined && body === undefined) return undefined
  return typeof body === 'string' ? textReply(body, status) : jsonReply(body, status)
}

/** Changes what a site says of itself and how it behaves. */
export const changeSite = (organisation: Organisation, { endSessions, ...settings }: Changes): SiteReply => {
  if (endSessions === true) organisation.sessions.endAll()
  for (const [name, value] of Object.entries(settings)) {
    Object.assign(name in organisation.settings ? organisation.settings : organisation.description, { [name]: value })
  }
  return jsonReply({ ...organisation.description, ...organisation.settings })
}

/**
 * Changes a form as its organisation does, or withdraws it. Entries made with it stay as they are. `fields` says by name what
 * becomes of a field: `{ Telephone: { name: 'Mobile' }, Email: { required: true }, Fax: null }`. `newField` is a text field or
 * any other, and stands `behind` a field, as a further column of its table does, or at the end of the first section.
 */
export const changeForm = (
  organisation: Organisation,
  { id, sections, fields, newField, behind, isWithdrawn }: Changes,
): SiteReply => {
  const form = organisation.forms.find(({ schema }) => schema.id === id)
  if (!form) return textReply(`There is no form ${String(id)}`, 404)
  const known = new Set(fieldsOf(form).map(({ name }) => name))
  const named = [...Object.keys(Object(fields)), ...(typeof behind === 'string' ? [behind] : [])]
  const unknown = named.filter((name) => !known.has(name))
  if (unknown.length > 0) return textReply(`The form has no field ${unknown.join(', ')}`, 404)

  const redone = isSections(sections) ? withSections(form, sections) : form
  const added = typeof newField === 'string' ? field('Single Line Text', newField) : newField
  const extended = isField(added) ? withField(redone, added, behind) : redone
  const changed = isRecord(fields) ? withFields(extended, fields) : extended
  organisation.forms = organisation.forms.flatMap((other) => {
    if (other !== form) return other
    return isWithdrawn === true ? [] : changed
  })
  return jsonReply({})
}

/** Somebody deletes an entry. No other one links it any more. */
export const deleteEntry = ({ entries, links }: Organisation, { id }: Changes): SiteReply => {
  for (const linked of links.values()) linked.delete(Number(id))
  return entries.delete(Number(id)) ? jsonReply({}) : textReply(`There is no entry ${String(id)}`, 404)
}

/** Fills a group with so many more athletes, who are new to the site. */
export const fillGroup = (organisation: Organisation, { id, athletes }: Changes): SiteReply => {
  const group = organisation.groups.find(Number(id))
  if (!group) return textReply(`There is no group ${String(id)}`, 404)
  const newcomers = crowd(Number(athletes), Math.max(...organisation.people.map(({ user }) => user.id)) + 1)
  organisation.people.push(...newcomers)
  group.athleteIds.push(...newcomers.map(({ user }) => user.id))
  return jsonReply({ athletes: group.athleteIds.length })
}

/** Gives somebody another user name, and the e-mail address that goes with it, or takes them out of the organisation. */
export const changePerson = ({ people }: Organisation, { id, username, hasLeft }: Changes): SiteReply => {
  const person = people.find(({ user }) => user.id === id)
  if (!person) return textReply(`There is no person ${String(id)}`, 404)
  if (hasLeft === true) people.splice(people.indexOf(person), 1)
  else if (typeof username === 'string') {
    Object.assign(person.user, { emailAddress: `${username}@example.com`, username })
  }
  return jsonReply(person.user)
}

type Changes = Record<string, unknown>

const isSections = (value: unknown): value is Section[] => Array.isArray(value) && value.every(isRecord)

const withSections = (form: Form, sections: Section[]): Form => ({
  ...form,
  schema: { ...form.schema, children: [{ ...form.schema.children[0], children: sections }] },
})

const isField = (value: unknown): value is Field => isRecord(value) && typeof value['name'] === 'string'

const withField = (form: Form, value: Field, behind: unknown): Form => {
  const [first, ...others] = form.schema.children[0].children
  if (behind === undefined) {
    return first ? withSections(form, [{ ...first, children: [...first.children, { value }] }, ...others]) : form
  }
  return withItems(form, (item) => (item.value.name === behind ? [item, { value }] : [item]))
}

const withFields = (form: Form, fields: Changes): Form =>
  withItems(form, ({ value }) => {
    const change = Object.hasOwn(fields, value.name) ? fields[value.name] : {}
    return change === null ? [] : [{ value: Object.assign({}, value, change) }]
  })

const withItems = (form: Form, change: (item: Section['children'][number]) => Section['children']): Form =>
  withSections(
    form,
    form.schema.children[0].children.map((part) => ({ ...part, children: part.children.flatMap(change) })),
  )
