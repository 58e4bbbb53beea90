import { network } from '@/platform/network'

import type { NoAnswerReason } from './contract'

/** Android tells no codes, but its own words, which are English in every language. */
const REASONS: readonly (readonly [phrase: RegExp, reason: NoAnswerReason])[] = [
  [/Unable to resolve host/, 'unknownHost'],
  [/CLEARTEXT communication/, 'insecure'],
  [/timeout|timed out|failed to connect/i, 'tooLate'],
]

/** What the system says of a request that it got no answer to. */
export async function whyNoAnswer(text: string, _address: string): Promise<NoAnswerReason | undefined> {
  const reason = REASONS.find(([phrase]) => phrase.test(text))?.[1]
  // Without a connection it finds no host at all.
  return reason === 'unknownHost' && !(await network.current()).isConnected ? undefined : reason
}
