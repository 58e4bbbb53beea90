import { withApiToken } from '@/api'
import { clearPreviews, fetchPreview, getFileInfo, getFileUrlByIdandEventId, openFile } from '@/files'
import type { FormViewModel } from '@/forms/engine'
import type { OfflineForms } from '@/offline'
import { pickers } from '@/platform/pickers'

export interface StoredFileSources {
  readonly offlineForms: Pick<OfflineForms, 'getFileCopy'>
  readonly user: { getApiToken(): string | null }
}

/**
 * The files that an open form holds, for looking at them. What was fetched for that goes with the form. Files of a record
 * that is only looked at are asked for with its id.
 */
export class StoredFiles {
  /** On this device, by pair. */
  private readonly paths = new Map<string, Promise<string>>()
  private lastThumbnail: Promise<unknown> = Promise.resolve()
  private isClosed = false
  private readonly viewModel: FormViewModel
  private readonly sources: StoredFileSources

  constructor(viewModel: FormViewModel, sources: StoredFileSources) {
    this.viewModel = viewModel
    this.sources = sources
  }

  /** A file that has only just been sent is still here. */
  remember(pair: string, path: string) {
    this.paths.set(pair, Promise.resolve(path))
  }

  /** One after the other: a row of photos leaves room on the line for what the user does next. */
  fetchThumbnail(pair: string, recordId?: number) {
    const known = this.paths.get(pair)
    if (known) return known
    const thumbnail = this.lastThumbnail.then(() => this.fetch(pair, recordId))
    this.lastThumbnail = thumbnail.catch(() => {})
    return thumbnail
  }

  /** Rejects when the file can't be had. */
  async open(pair: string, recordId?: number) {
    const path = await this.fetch(pair, recordId)
    if (!this.isClosed) await openFile(path)
  }

  /** Has the user choose where outside the app a copy goes. False when they change their mind. */
  async saveCopy(pair: string, recordId?: number) {
    return pickers.saveCopy(await this.fetch(pair, recordId), getFileInfo(pair).fileFullName)
  }

  async close() {
    this.isClosed = true
    // What is still on its way would arrive after its folder has gone.
    await Promise.allSettled(this.paths.values())
    await clearPreviews(this.viewModel.fileCacheKey)
  }

  /** Once for each file, and again after a failure. */
  private fetch(pair: string, recordId?: number) {
    const known = this.paths.get(pair)
    if (known) return known
    const path = this.isClosed ? Promise.reject(new Error('The form is closed')) : this.find(pair, recordId)
    this.paths.set(pair, path)
    path.catch(() => this.paths.delete(pair))
    return path
  }

  private async find(pair: string, recordId?: number) {
    const { offlineForms, user } = this.sources
    const copy = offlineForms.getFileCopy(pair)
    const { id, fileFullName, isLocal, filePath } = getFileInfo(copy ?? pair)
    if (filePath) return filePath
    if (isLocal) throw new Error('The file is on another device')
    const fileUrl = withApiToken(await this.findAddress(id, recordId), user.getApiToken())
    return fetchPreview({ key: this.viewModel.fileCacheKey, id, fileName: fileFullName, fileUrl })
  }

  /** The server wants to know what holds the file: the entry or, if it has filled the field, a record. */
  private async findAddress(id: string, recordId?: number) {
    if (recordId !== undefined) return getFileUrlByIdandEventId(id, recordId)
    const { openedEvent, mostRecentlySelectedDatabaseEntryId: chosenId } = this.viewModel
    const [holder, other] = [openedEvent.id > 0 ? openedEvent.id : null, chosenId].filter((known) => known !== null)
    if (holder === undefined) throw new Error('Nothing is known to hold the file')
    return getFileUrlByIdandEventId(id, holder).catch((error: unknown) => {
      if (other === undefined) throw error
      return getFileUrlByIdandEventId(id, other)
    })
  }
}
