/*
 * Runs `meetsPasswordPolicy` over a table of policies and passwords, mostly one rule at a time and
 * close to its limit.
 */
import { meetsPasswordPolicy } from './passwordPolicy'

const noPatterns = { prohibitCommonPatterns: true }

// `x7890` fails and `8901` passes because the forbidden row of digits ends at the zero after 9 and
// doesn't start again. In the case of the blank, the blank, the quote and the backslash make up
// the three special characters.
test.each([
  ['none is known', null, 'Pool-house7', false],
  ['it asks for nothing', { minimumLength: 0, prohibitCommonPatterns: false, name: 'Lax' }, '', true],
  ['long enough', { minimumLength: 4 }, 'pool', true],
  ['too short', { minimumLength: 5 }, 'pool', false],
  ['too long', { maximumLength: 3 }, 'pool', false],
  ['empty', { maximumLength: 3 }, '', false],
  ['letters with accents count for neither case', { minimumLowercaseCharacters: 2 }, 'éàAa', false],
  ['capitals', { minimumUppercaseCharacters: 2 }, 'PoOl', true],
  ['digits', { minimumNumericCharacters: 2 }, 'po0l', false],
  ['a blank is a special character', { minimumSpecialCharacters: 3 }, 'a "\\b', true],
  ['the same character three times', noPatterns, 'baaa', false],
  ['capitals are other characters', noPatterns, 'baaA', true],
  ['digits in a row', noPatterns, 'x7890', false],
  ['digits backwards', noPatterns, 'x0987', false],
  ['digits past zero', noPatterns, '8901', true],
  ['neighbours on the keyboard', noPatterns, 'x%^&', false],
  ['neighbours backwards', noPatterns, 'x)(*', false],
])('a policy: %s', (_, policy, password, isMet) => {
  expect(meetsPasswordPolicy(policy, password)).toBe(isMet)
})
