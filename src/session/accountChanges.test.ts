/*
 * Checks the three-way merge of phone numbers: what somebody saw, what they made of it and what
 * the server holds now give the list to save.
 */
import type { PhoneRecord } from '@/api'

import { rebaseAccountChanges } from './accountChanges'

const phone = (type: number, number: string): PhoneRecord => ({ countryCode: '49', number, prefix: '151', type })
const [mobile, newMobile, otherMobile] = [phone(1, '1'), phone(1, '2'), phone(1, '3')]
const [work, emergency] = [phone(2, '4'), phone(3, '5')]

// The lists are before, own, others and merged. When both sides corrected the same number, 1 to 2
// here and 1 to 3 there, the own 2 wins.
test.each([
  ['added, beside one of the office', [mobile], [mobile, work], [mobile, emergency], [mobile, emergency, work]],
  ['added, and the office has corrected another', [mobile], [mobile, work], [newMobile], [newMobile, work]],
  ['added, and the office has added the same', [mobile], [mobile, work], [mobile, work], [mobile, work]],
  ['corrected, as the office has done', [mobile, work], [newMobile, work], [otherMobile, work], [newMobile, work]],
  ['removed, and the office has added one', [mobile, work], [work], [mobile, work, emergency], [work, emergency]],
  ['removed, of two of a kind', [mobile, newMobile], [newMobile], [mobile, newMobile], [newMobile]],
  ['moved up', [mobile, work], [work, mobile], [mobile, work, emergency], [work, emergency, mobile]],
])('a phone number that was %s', (_, before, own, others, merged) => {
  const changes = { phoneNumbers: own }
  const now = { knownAs: 'Anni', phoneNumbers: others }
  // `knownAs` is missing from the result because only changed fields come back, not the whole
  // current account.
  expect(rebaseAccountChanges(changes, { phoneNumbers: before }, now)).toEqual({ phoneNumbers: merged })
})
