/*
 * Merges three versions of a report's filters, written as short texts, and compares the outcome
 * with a fourth.
 */
import type { ReportSettings } from '@/api'

import { mergeSettings } from './mergeSettings'

/** 'Type=Pool'. With a star it has been open in somebody's sheet, and holds what was shown there of its field. */
const filterOf = (text: string) => {
  // "Load=5*" gives the field "Load" with the value "5" and the shown parts; without a star,
  // `shown` is false and adds nothing.
  const [fieldName, value] = text.replace('*', '').split('=')
  const shown = text.endsWith('*') && { icon: 'numeric', name: fieldName }
  return { fieldName, formId: 102, operator: 'Equal To', value, ...shown }
}

/**
 * All but the filters is equal in each version, and an empty text gives an empty list.
 */
const settingsOf = (text: string): ReportSettings => ({
  id: 7,
  properties: {},
  reportName: 'Load',
  saved: true,
  selectedUserIds: [],
  filters: {
    filters: text.split(' ').filter(Boolean).map(filterOf),
    formId: -1,
    formType: 0,
    groupIds: [],
    matchAll: true,
    maximumAge: -1,
    minimumAge: -1,
  },
})

// The columns are before, own, others and merged. A star alone is no change: "Type=Pool*" still
// counts as "Type=Pool", so the others' change or removal wins.
test.each([
  ['both change it', 'Type=Pool', 'Type=Track*', 'Type=Gym*', 'Type=Track*'],
  ['others change it beside a new one', 'Type=Pool', 'Type=Pool* Load=5*', 'Type=Gym*', 'Type=Gym* Load=5*'],
  ['others remove it', 'Type=Pool', 'Type=Pool* Load=5*', '', 'Load=5*'],
  ['it is removed here', 'Type=Pool Load=5', 'Load=5*', 'Type=Pool* Load=5* Note=x*', 'Load=5* Note=x*'],
  ['each changes one end of a range', 'Load=5 Load=9', 'Load=5* Load=8*', 'Load=6* Load=9*', 'Load=6* Load=8*'],
])('a filter of a report counts once when %s', (_, before, own, others, merged) => {
  const [first, second, third] = [before, own, others].map(settingsOf)
  const { filters } = mergeSettings({ before: first!, own: second!, others: third! })
  expect(filters).toEqual(settingsOf(merged).filters)
})
