import assert from 'node:assert/strict'

import type { EventJSONValue } from '../../src/api/records.ts'
import { sites } from '../../site/data/sites.ts'

/** The id of the first such entry that the site has from the start. */
export const findStored = (isMeant: (entry: EventJSONValue) => boolean) => {
  const [northside] = sites
  assert.ok(northside)
  const { entries } = northside.history(northside.people(), northside.forms, new Date())
  const id = Number(entries.find(isMeant)?.id)
  assert.ok(id)
  return id
}
