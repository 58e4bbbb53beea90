import { action, computed, makeObservable, observable, reaction, when } from 'mobx'

import {
  deleteFile,
  filePair,
  filePairsIn,
  getFileInfo,
  replaceFilePairs,
  safeFileName,
  type UploadItem,
  type UploadStore,
} from '@/files'
import type { FormValues, FormViewModel } from '@/forms/engine'
import { type PickedFile, pickers } from '@/platform/pickers'

import type { FormState } from '../../values'
import { isKeptHere } from '../isKeptHere'
import { StoredFiles, type StoredFileSources } from './StoredFiles'

export interface NewFile extends Pick<PickedFile, 'name' | 'path' | 'type'> {
  /** Why it can't be taken. It is shown with the file. */
  refusal?: string | undefined
}

export interface FileSources extends StoredFileSources {
  readonly uploads: UploadStore
  readonly offline: { readonly isOfflineMode: boolean }
}

let uploadCount = 0

/**
 * The files that are being added to an open form. A field holds a file from the moment that it is picked, as a pair of
 * the upload's id and the file's name. So the file moves with its row and goes with it, whether or not the field is on
 * the screen. As soon as it has arrived, the pair that the server knows takes that place.
 */
export class FormFiles {
  readonly stored: StoredFiles
  private readonly ids = observable.set<string>()
  private readonly viewModel: FormViewModel
  private readonly form: FormState
  private readonly uploads: UploadStore
  private readonly offline: FileSources['offline']
  private readonly picked: string[] = []
  /** The paths of copies on this device that no entry has been saved with. */
  private readonly unsavedCopies = new Set<string>()
  private readonly stopFollowing: () => void

  constructor(viewModel: FormViewModel, form: FormState, sources: FileSources) {
    this.viewModel = viewModel
    this.form = form
    this.uploads = sources.uploads
    this.offline = sources.offline
    this.stored = new StoredFiles(viewModel, sources)
    makeObservable<this, 'items'>(this, {
      items: computed,
      underWay: computed,
      failed: computed,
      attach: action,
      sendCopies: action,
      dropFailed: action,
    })
    this.stopFollowing = reaction(
      () => this.items.filter((item) => item.stored || !this.isHeld(item)),
      (items) => items.forEach((item) => this.end(item)),
    )
  }

  get underWay() {
    return this.items.filter((item) => item.isUnderWay)
  }

  get failed() {
    return this.items.filter(({ status }) => status === 'failed')
  }

  /** What has set out and is not there yet, by the pairs that fields hold for it. */
  get notArrived(): Readonly<Record<string, NewFile>> {
    return Object.fromEntries(
      this.items.map((item) => [
        pairOf(item),
        {
          name: item.fileName,
          path: item.filePath,
          type: item.fileType,
          refusal: item.canRetry ? undefined : item.errorMessage,
        },
      ]),
    )
  }

  /** Gives the files that the form holds now to the values of an entry, to which their copies belong from then on. */
  handOver(values: FormValues): FormValues {
    const changed = { ...values }
    for (const key of this.viewModel.fieldsToBeUploaded) {
      const value = this.form.values[key] ?? null
      changed[key] = value
      for (const pair of filePairsIn(value)) this.unsavedCopies.delete(getFileInfo(pair).filePath)
    }
    return changed
  }

  /** The copies that fields hold and these values don't: no entry has been saved with them. */
  ownCopies(values: FormValues) {
    for (const key of this.viewModel.fieldsToBeUploaded) {
      const known = new Set(filePairsIn(values[key]))
      for (const pair of filePairsIn(this.form.values[key])) {
        const { filePath } = getFileInfo(pair)
        if (filePath && !known.has(pair)) this.unsavedCopies.add(filePath)
      }
    }
  }

  /** What becomes of a file that a field holds; nothing when it has arrived. */
  uploadOf(pair: string): UploadItem | undefined {
    return this.items.find((item) => isPairOf(item, pair))
  }

  /** The path of a picture on this device. What is still on its way is here already. */
  fetchThumbnail(pair: string) {
    const upload = this.uploadOf(pair)
    return upload ? Promise.resolve(upload.filePath) : this.stored.fetchThumbnail(pair)
  }

  /** Sends the files on their way. `hold` has the field hold their pairs. */
  attach(files: readonly NewFile[], hold: (pairs: readonly string[]) => void) {
    const isOfflineEntry = isKeptHere(this.viewModel, this.offline)
    const items = files.map((file) => {
      this.picked.push(file.path)
      return this.upload(file, isOfflineEntry)
    })
    hold(items.map(pairOf))
  }

  retry({ uploadId }: UploadItem) {
    this.uploads.retryUploadById(uploadId)
  }

  retryFailed() {
    for (const item of this.failed) if (item.canRetry) this.retry(item)
  }

  /** For an entry that can't be sent now and waits on this device: what has not arrived by now waits with it. */
  keepOnDevice() {
    for (const { uploadId } of this.items) this.uploads.keepOnDeviceById(uploadId)
  }

  /**
   * For an entry that is saved on the server: a file that was picked while there was no connection is only a copy here,
   * and sets out now.
   */
  sendCopies() {
    const held = this.viewModel.fieldsToBeUploaded.flatMap((key) => filePairsIn(this.form.values[key]))
    for (const pair of new Set(held)) {
      const { fileFullName, filePath, fileType } = getFileInfo(pair)
      if (!filePath) continue
      this.unsavedCopies.add(filePath)
      const item = this.upload({ name: fileFullName, path: filePath, type: fileType }, false)
      this.replacePairs((known) => known === pair, pairOf(item))
    }
  }

  /** Resolves when no file is on its way any more. */
  async settle() {
    await when(() => this.underWay.length === 0)
  }

  /** Takes the files that didn't arrive out of the form. */
  dropFailed() {
    for (const item of this.failed) this.replacePairs((pair) => isPairOf(item, pair), null)
  }

  /** For when the form has left the screen. Only what was saved with an entry stays on this device. */
  async close() {
    this.stopFollowing()
    for (const { uploadId } of this.items) this.uploads.cancelUploadById(uploadId)
    await Promise.all([
      this.stored.close(),
      ...Array.from(this.unsavedCopies, deleteFile),
      ...this.picked.map((path) => pickers.release(path)),
    ])
  }

  private upload({ name, path, type, refusal }: NewFile, isOfflineEntry: boolean) {
    uploadCount += 1
    const uploadId = `upload-${uploadCount}`
    this.ids.add(uploadId)
    const file = { fileName: safeFileName(name), filePath: path, fileType: type }
    return this.uploads.queueUpload({ ...file, uploadId, refusal, isOfflineEntry })
  }

  private get items() {
    return this.uploads.uploads.filter(({ uploadId }) => this.ids.has(uploadId))
  }

  private isHeld(item: UploadItem) {
    return this.viewModel.fieldsToBeUploaded.some((key) =>
      [this.form.values[key], this.form.asideAt(key)].flatMap(filePairsIn).some((pair) => isPairOf(item, pair)),
    )
  }

  /** A file that has arrived gets its own pair. One that no field holds any more isn't sent. */
  private end(item: UploadItem) {
    if (item.stored) {
      const { id, name, url } = item.stored
      const pair = filePair(id, item.isOfflineEntry ? url : name)
      if (item.isOfflineEntry) this.unsavedCopies.add(url)
      this.stored.remember(pair, item.filePath)
      this.replacePairs((known) => isPairOf(item, known), pair)
    }
    this.ids.delete(item.uploadId)
    this.uploads.cancelUploadById(item.uploadId)
  }

  private replacePairs(isMeant: (pair: string) => boolean, replacement: string | null) {
    const replace = (pair: string) => (isMeant(pair) ? replacement : pair)
    for (const key of this.viewModel.fieldsToBeUploaded) {
      const value = this.form.values[key]
      if (filePairsIn(value).some(isMeant)) this.form.setFieldValue(key, replaceFilePairs(value, replace))
      const aside = this.form.asideAt(key)
      if (filePairsIn(aside).some(isMeant)) this.form.setAside(key, replaceFilePairs(aside, replace))
    }
  }
}

const pairOf = ({ uploadId, fileName }: UploadItem) => filePair(uploadId, fileName)

const isPairOf = ({ uploadId }: UploadItem, pair: string) => pair.startsWith(`${uploadId}|`)
