import { useWayOn } from '@/components'
import type { UploadItem } from '@/files'

import type { FormFiles } from '../../../open/files/FormFiles'

/** Sends a file once more. What lacks a session goes by itself after the next sign-in, so that's where this leads. */
export function useRetry(formFiles: FormFiles) {
  const findWayOn = useWayOn()
  return (upload: UploadItem) => {
    const wayOn = findWayOn(upload.failure)
    if (wayOn) void wayOn.onPress()
    else formFiles.retry(upload)
  }
}
