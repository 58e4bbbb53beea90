/*
 * Takes each entry and profile of the demonstration sites through reading and writing: `toValues`
 * turns the stored JSON into an event with the fields of its form, and `getEventAsKLJSON` turns
 * that back. Both sides are compared without their empty cells.
 */
import type { EventJSONValue } from '@/api'

import { sites } from '../../../site/data/sites'
import { Organisation } from '../../../site/organisation'
import { toValues } from './entryFormat'
import { EventForm } from './EventForm'
import { klFormToSimpleJSON } from './klFormToSimpleJSON'

/** Empty cells mean the same as missing ones. */
const withoutEmptyCells = ({ rows, ...members }: EventJSONValue) => ({
  ...members,
  rows: Object.entries(rows).map(([row, cells]) => ({
    row,
    cells: Object.fromEntries(Object.entries(cells).filter(([, value]) => value)),
  })),
})

test.each(sites)('the entries on the demonstration site $name are written as they were read', (data) => {
  const { entries, profiles } = new Organisation(data)
  const forms = new Map(data.forms.map(({ schema }) => [schema.id, new EventForm(klFormToSimpleJSON(schema))]))

  for (const value of [...entries.values(), ...profiles.values()]) {
    const form = forms.get(Number(value.formId))
    // An entry without a matching form gets no fields here and leaves `written` undefined, so the
    // comparison fails instead of passing it over.
    const event = toValues({ json: { type: 'event', value }, formFields: form?.formFields ?? [] })
    const written = event && form?.getEventAsKLJSON({ event }).value
    expect(written && withoutEmptyCells(written)).toEqual(withoutEmptyCells(value))
  }
})
