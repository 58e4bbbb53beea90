import { reaction } from 'mobx'
import { useEffect, useRef } from 'react'

import { useWayOn } from '@/components'
import { handleFileUploadSelect, PROCESSOR_KEYS, useUploadManager } from '@/files'
import type { FormState } from '@/forms/entry'
import { type PickedFile, pickers } from '@/platform/pickers'

import type { AccountDetails } from '../../accountDetails'

/** There is one at a time. */
const UPLOAD_ID = 'avatar'

/**
 * The way of a new picture to the server, which goes on while a profile form is shown and ends with the screen. Whatever
 * waits on the device for a connection, this never does: the account would get the number of somebody else's file.
 */
export function useProfilePicture() {
  const uploads = useUploadManager()
  const picked = useRef<string[]>([])
  const upload = uploads.findUploadById(UPLOAD_ID)
  const wayOn = useWayOn()(upload?.failure)
  const forget = () => uploads.cancelUploadById(UPLOAD_ID)

  useEffect(() => {
    const paths = picked.current
    return () => {
      uploads.cancelUploadById(UPLOAD_ID)
      for (const path of paths) void pickers.release(path)
    }
  }, [uploads])

  const send = ({ name, path, type }: PickedFile) => {
    picked.current.push(path)
    uploads.queueUpload({
      uploadId: UPLOAD_ID,
      fileName: name || 'default.jpg',
      filePath: path,
      fileType: type || 'image/jpeg',
      processorkey: PROCESSOR_KEYS.KEY_AVATAR,
    })
  }

  return {
    upload,
    /** Leaving the screen would lose it. */
    isUnsaved: upload !== undefined,
    forget,
    /** The account has it now. One that couldn't be sent can still be. */
    forgetSent: () => uploads.findUploadById(UPLOAD_ID)?.stored && forget(),
    choose: () => handleFileUploadSelect({ type: 'image', hasFiles: false, onPick: ([file]) => file && send(file) }),
    /** What lacks a session goes by itself after the next sign-in. */
    retry: () => (wayOn ? void wayOn.onPress() : uploads.retryUploadById(UPLOAD_ID)),
    /** The form takes the picture as soon as the server has it. Gives the way to stop. */
    giveTo: (form: FormState<AccountDetails>) =>
      reaction(
        () => uploads.findUploadById(UPLOAD_ID)?.stored?.id,
        (id) => id !== undefined && form.setFieldValue('avatarId', id),
        { fireImmediately: true },
      ),
  }
}

export type ProfilePicture = ReturnType<typeof useProfilePicture>
