import { inTime } from '@/api'

import type { OfflineStore } from './OfflineStore'

/** Milliseconds. A request on its own would notice only after minutes that its answer is lost. */
const LONGEST_WAIT = 60_000

export type Connection = Pick<OfflineStore, 'whileOnline'>

/** The server's answer. It rejects when the connection goes, and when nothing comes for a minute. */
export const askServer = <Answer>(offline: Connection, answer: Promise<Answer>) =>
  inTime(offline.whileOnline(answer), LONGEST_WAIT, 'the server')
