import { cacheDirectory, deleteAsync, downloadAsync, FileSystemSessionType } from 'expo-file-system/legacy'

import type { NoAnswerReason } from './contract'

/** As the system numbers its failures. */
const REASONS: Readonly<Record<string, NoAnswerReason>> = {
  '-1001': 'tooLate',
  '-1003': 'unknownHost',
  '-1006': 'unknownHost',
  '-1022': 'insecure',
}

/** Milliseconds. A host that doesn't exist is known sooner. */
const PATIENCE = 2000

/**
 * Of a request, an iPhone tells the script nothing but a text in its user's language. Of a download it also tells the
 * code: so the server's front page is asked for.
 */
export function whyNoAnswer(_text: string, address: string): Promise<NoAnswerReason | undefined> {
  const page = `${cacheDirectory}front-page`
  const asked = downloadAsync(/^\w+:\/\/[^/?#]+/.exec(address)?.[0] ?? address, page, {
    sessionType: FileSystemSessionType.FOREGROUND,
  }).then(
    () => deleteAsync(page, { idempotent: true }).then(() => undefined),
    (failure: unknown) => REASONS[/Code=(-\d+)/.exec(String(failure))?.[1] ?? ''],
  )
  return Promise.race([asked, new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE))])
}
