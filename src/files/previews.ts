import { classifyRequestError, fileHeaders, kelvoraAPI } from '@/api'
import { i18n } from '@/i18n'
import { dialogs } from '@/platform/dialogs'
import { files, transfer } from '@/platform/transfer'

import { safeFileName } from './fileNames'

/** Whatever somebody has looked at. Nobody is to find a doctor's letter on a tablet that many share. */
const previewsFolder = () => `${files.cacheFolder}/previews`

/** Shows a file of this device in the system's viewer, or in another app. */
export async function openFile(path: string) {
  if (!(await files.open(path))) dialogs.notice(i18n.t('components.utils.download-file.could-not-open-no-app'))
}

/** Shows a file that a text of the server links. Its name is the server's. */
export async function openResource(address: string) {
  const { connection } = kelvoraAPI
  const path = await transfer.downloadNamed({ address, headers: fileHeaders(address), folder: previewsFolder() })
  if (connection === kelvoraAPI.connection) await openFile(path)
  // Whoever pressed the link has signed out meanwhile.
  else await clearPreviews()
}

/** For signing out: nothing is open any more. */
export const clearPreviews = () => files.remove(previewsFolder())

export interface Preview {
  /** Tells files of the same name apart. */
  id: string
  fileName: string
  fileUrl: string
}

/** The server's files that were opened from one form. Each is fetched once, and all go with the form. */
export class Previews {
  private readonly folder: string
  private readonly fetched = new Map<string, Promise<string>>()
  private isClosed = false

  constructor(key: string) {
    this.folder = `${previewsFolder()}/${key}`
  }

  /** Rejects with a `RequestError` when the file can't be had. */
  async show(preview: Preview) {
    const path = await this.fetch(preview)
    if (!this.isClosed) await openFile(path)
  }

  async close() {
    this.isClosed = true
    // A file that is still on its way would arrive after its folder has gone.
    await Promise.allSettled(this.fetched.values())
    await files.remove(this.folder)
  }

  private fetch({ id, fileName, fileUrl }: Preview) {
    const known = this.fetched.get(id)
    if (known) return known
    const path = `${this.folder}/${safeFileName(id)}/${safeFileName(fileName)}`
    const fetched = transfer.download({ address: fileUrl, headers: fileHeaders(fileUrl), path }).then(
      () => path,
      (error: unknown) => {
        this.fetched.delete(id)
        throw classifyRequestError(error)
      },
    )
    this.fetched.set(id, fetched)
    return fetched
  }
}
