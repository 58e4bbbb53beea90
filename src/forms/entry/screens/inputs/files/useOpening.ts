import { useState } from 'react'

import type { FormFiles } from '../../../open/files/FormFiles'
import { useFailureNotice } from '../../form/failures'

/** One of the files that a field holds. */
export interface FileProps {
  pair: string
  formFiles: FormFiles
  readOnly: boolean
  /** Also stops a file that is on its way. */
  onRemove: () => void
}

/** Opens a file that has arrived. It may have to be fetched first. */
export function useOpening({ pair, formFiles }: Pick<FileProps, 'pair' | 'formFiles'>) {
  const [isOpening, setOpening] = useState(false)
  const tellFailure = useFailureNotice()
  const open = async () => {
    if (isOpening) return
    setOpening(true)
    await formFiles.stored.open(pair).catch(tellFailure)
    setOpening(false)
  }
  return { isOpening, open: () => void open() }
}
