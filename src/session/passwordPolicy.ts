/*
 * Decides whether a password meets a policy, and lists the rules of that policy that apply.
 * `formatPasswordPolicy` turns the values into numbers, `true` into 1, and drops those that aren't
 * above 0, so a rule that is absent or off asks for nothing. What is left goes rule by rule
 * through `CHECKS`.
 */
import type { PasswordPolicyRecord } from '@/api'

const RULES = [
  'minimumLength',
  'maximumLength',
  'minimumLowercaseCharacters',
  'minimumUppercaseCharacters',
  'minimumNumericCharacters',
  'minimumSpecialCharacters',
  'prohibitCommonPatterns',
] as const

type PasswordRule = (typeof RULES)[number]

/**
 * Cuts a row into its overlapping pieces: eleven digits with length 4 give 11 - 4 + 1 = 8 runs,
 * from `0123` to `7890`.
 */
const runsOf = (row: string, length: number) =>
  Array.from({ length: row.length - length + 1 }, (_, start) => row.slice(start, start + length))

/**
 * Digits need four in a row to be refused, neighbours on the keyboard three. Backwards rows are
 * listed too, as `includes` finds one direction.
 */
const COMMON_RUNS = [
  ...runsOf('01234567890', 4),
  ...runsOf('09876543210', 4),
  ...runsOf('!@#$%^&*()', 3),
  ...runsOf(')(*&^%$#@!', 3),
]

/**
 * `kind` needs the `g` flag: without it `match` stops at the first hit and the count can't pass 1.
 */
const count = (password: string, kind: RegExp) => password.match(kind)?.length ?? 0

/** Letters with accents count for the length alone. */
const CHECKS: Readonly<Record<PasswordRule, (password: string, value: number) => boolean>> = {
  minimumLength: (password, value) => password.length >= value,
  // An empty password would fit below any maximum, so it is refused here expressly.
  maximumLength: (password, value) => password !== '' && password.length <= value,
  minimumLowercaseCharacters: (password, value) => count(password, /[a-z]/g) >= value,
  minimumUppercaseCharacters: (password, value) => count(password, /[A-Z]/g) >= value,
  minimumNumericCharacters: (password, value) => count(password, /\d/g) >= value,
  // The four ranges are the printable ASCII characters that are neither letters nor digits, with
  // the blank among them.
  minimumSpecialCharacters: (password, value) => count(password, /[ -/:-@[-`{-~]/g) >= value,
  // Takes no value, as the rule is on or off. The first pattern finds one character three times in
  // a row.
  prohibitCommonPatterns: (password) => !/(.)\1\1/.test(password) && !COMMON_RUNS.some((run) => password.includes(run)),
}

/** The rules that apply, with their values, in the order in which people read them. */
export const formatPasswordPolicy = (policy: PasswordPolicyRecord) =>
  RULES.map((rule) => [rule, Number(policy[rule])] as const).filter(([, value]) => value > 0)

export const checkPasswordCondition = (rule: PasswordRule, value: number, password: string) =>
  CHECKS[rule](password, value)

/** Nothing does as long as the policy isn't known. */
export const meetsPasswordPolicy = (policy: PasswordPolicyRecord | null | undefined, password: string) =>
  policy != null && formatPasswordPolicy(policy).every(([rule, value]) => checkPasswordCondition(rule, value, password))
