import { downloadFile, downloadNamedFile, kelvoraAPI } from '@/api'
import { i18n } from '@/i18n'
import { dialogs } from '@/platform/dialogs'
import { files } from '@/platform/transfer'

import { safeFileName } from './fileNames'

/** Whatever somebody has looked at. Nobody is to find a doctor's letter on a tablet that many share. */
const previewsFolder = () => `${files.cacheFolder}/previews`

export interface Preview {
  /** What the file is looked at for: all previews of one key go together. */
  key: string
  /** Tells files of the same name apart. */
  id: string
  fileName: string
  fileUrl: string
}

/** Fetches a file of the server to look at, and gives its path on this device. Rejects with a `RequestError`. */
export async function fetchPreview({ key, id, fileName, fileUrl }: Preview) {
  const path = `${previewsFolder()}/${key}/${safeFileName(id)}/${safeFileName(fileName)}`
  await downloadFile({ address: fileUrl, path })
  return path
}

/** Those of one key, or all of them: for signing out. */
export const clearPreviews = (key?: string) => files.remove(previewsFolder() + (key ? `/${key}` : ''))

/** Shows a file of this device in the system's viewer, or in another app. */
export async function openFile(path: string) {
  if (!(await files.open(path))) dialogs.notice(i18n.t('components.utils.download-file.could-not-open-no-app'))
}

/** Shows a file that a text of the server links. Its name is the server's. */
export async function openResource(address: string) {
  const { connection } = kelvoraAPI
  const path = await downloadNamedFile({ address, folder: previewsFolder() })
  if (connection === kelvoraAPI.connection) await openFile(path)
  // Whoever pressed the link has signed out meanwhile.
  else await clearPreviews()
}
