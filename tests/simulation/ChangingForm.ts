import type { Chance } from '../../site/data/chance'
import { column, EVENT, field, form, section } from '../../site/data/formBuilder'
import type { SimulatedSite } from './SimulatedSite'

export const LOG = 504
/** These stay as they are. */
export const NAME = 'Name'
export const COMMENT = 'Comment'
export const ITEM = 'Item'

/** Each has fields of their own, so nobody changes what the other has entered. */
export type Person = 'Athlete' | 'Staff'

export const log = form(EVENT, LOG, 'Log', {}, [
  section('Answers', {}, [
    field('Single Line Text', NAME),
    field('Paragraph Text', COMMENT),
    field('Single Line Text', 'Athlete 1'),
    field('Single Line Text', 'Staff 2'),
  ]),
  section('Items', {}, [
    column('Single Line Text', ITEM),
    column('Single Line Text', 'Athlete 3'),
    column('Single Line Text', 'Staff 4'),
  ]),
])

/** A form whose fields come, go, and get other names while people fill it in. */
export class ChangingForm {
  private count = 4
  private readonly site: SimulatedSite
  private readonly chance: Chance

  constructor(site: SimulatedSite, chance: Chance) {
    this.site = site
    this.chance = chance
  }

  fieldsOf(person: Person) {
    return this.site.fieldsOf(LOG).filter(({ name }) => name.startsWith(person))
  }

  /** Says what has become of it. */
  change() {
    const person = this.chance.pick(['Athlete', 'Staff'] as const)
    const own = this.fieldsOf(person)
    const one = this.chance.pick(own)
    const isOnly = own.filter(({ multipleRecords }) => multipleRecords === one.multipleRecords).length === 1
    this.count += 1
    const name = `${person} ${this.count}`
    const what = this.chance.pick(['add', 'rename', 'rename', isOnly ? 'add' : 'remove'])
    if (what === 'remove') {
      this.site.changeForm(LOG, { fields: { [one.name]: null } })
      return `${one.name} is taken out`
    }
    if (what === 'rename') {
      this.site.changeForm(LOG, { fields: { [one.name]: { name } } })
      return `${one.name} is called ${name}`
    }
    // Staff enter theirs at the site.
    const required = person === 'Athlete' && this.chance.happens(0.5)
    this.site.changeForm(LOG, { newField: { ...one, name, required }, behind: one.name })
    return `${name} is added${required ? ', and required' : ''}`
  }
}
