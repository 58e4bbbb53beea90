import { useState } from 'react'

import { withoutLongPress } from '@/components'
import { getFileInfo } from '@/files'
import { useTranslation } from '@/i18n'
import { device } from '@/platform/device'
import { dialogs } from '@/platform/dialogs'

import type { FormFiles } from '../../../open/files/FormFiles'
import { useFailureNotice } from '../../form/failures'

/** One of the files that a field holds. */
export interface FileProps {
  pair: string
  formFiles: FormFiles
  readOnly: boolean
  /** Of the database's record that has the file, if it isn't the entry's. */
  recordId?: number | undefined
  /** Also stops a file that is on its way. */
  onRemove: () => void
}

/** Opens a file that has arrived. It may have to be fetched first. */
export function useOpening({ pair, formFiles, recordId }: Pick<FileProps, 'pair' | 'formFiles' | 'recordId'>) {
  const [isOpening, setOpening] = useState(false)
  const { t } = useTranslation()
  const tellFailure = useFailureNotice()
  const wait = async (step: Promise<unknown>) => {
    setOpening(true)
    await step.catch(tellFailure)
    setOpening(false)
  }
  const open = () => void wait(formFiles.stored.open(pair, recordId))

  const { fileFullName } = getFileInfo(pair)
  const save = async () => {
    if (!(await formFiles.stored.saveCopy(pair, recordId))) return
    dialogs.notice(t('components.utils.download-file.success-file-downloaded', { file: fileFullName }))
  }
  const openMenu = () =>
    dialogs.choose({
      title: fileFullName,
      message: '',
      options: [
        { text: t('components.form.file-upload-document.preview-file'), onPress: open },
        { text: t('components.form.file-upload-document.add-to-downloads'), onPress: () => void wait(save()) },
      ],
      cancelText: t('components.form.file-upload-field.cancel'),
    })

  const longPress =
    device.platform === 'android'
      ? { onLongPress: openMenu, ...withoutLongPress(t('components.table.open-menu'), openMenu) }
      : { onLongPress: open }
  return { isOpening, press: { disabled: isOpening, onPress: open, ...longPress } }
}
