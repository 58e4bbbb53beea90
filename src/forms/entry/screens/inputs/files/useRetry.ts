import { isSessionEnd } from '@/api'

import type { UploadItem } from '@/files'

import type { FormFiles } from '../../../open/files/FormFiles'
import { useSignInAgain } from '../../form/failures'

/** Sends a file once more. What lacks a session goes by itself after the next sign-in, so that's where this leads. */
export function useRetry(formFiles: FormFiles) {
  const signInAgain = useSignInAgain()
  return (upload: UploadItem) => {
    if (isSessionEnd(upload.failure)) void signInAgain()
    else formFiles.retry(upload)
  }
}
