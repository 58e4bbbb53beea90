import { action, computed, makeObservable, observable, observableRef, reaction, when } from 'mobx'

import { logFailure } from '@/api'
import {
  AddedFile,
  type FileOwner,
  filePair,
  filePairsIn,
  getFileInfo,
  isOnServer,
  recordedFiles,
  replaceFilePairs,
  storedPairOf,
  type UploadItem,
  type UploadStore,
} from '@/files'
import type { FormValues, FormViewModel } from '@/forms/engine'
import type { EntryQueue } from '@/offline'
import { i18n } from '@/i18n'
import { type PickedFile, pickers } from '@/platform/pickers'
import type { OpenCamera, UnfinishedForm } from '@/storage'

import { type FormState, readPath } from '../../values'
import { isKeptHere } from '../isKeptHere'
import { fileLimits, isTooLarge } from './fileLimits'
import { StoredFiles, type StoredFileSources } from './StoredFiles'

export interface NewFile extends Pick<PickedFile, 'name' | 'path' | 'type'> {
  /** Why it can't be taken. It is shown with the file. */
  refusal?: string | undefined
}

export interface FileSources extends StoredFileSources {
  readonly uploads: UploadStore
  readonly offline: { readonly isOfflineMode: boolean }
  readonly queue: Pick<EntryQueue, 'copies'>
}

/**
 * The files that are being added to an open form. A field holds a file from the moment that it is picked, by the pair that
 * `AddedFile` gives it. So the file moves with its row and goes with it, whether or not the field is on the screen. As soon
 * as it has arrived, the pair that the server knows takes that place.
 */
export class FormFiles {
  readonly stored: StoredFiles
  /** While the user takes a photo. */
  camera: OpenCamera | null = null
  /** Of those that are on their way. */
  private readonly pairs = observable.set<string>()
  /** All that were added here: the form shows their copies. */
  private readonly added = new Set<string>()
  private readonly viewModel: FormViewModel
  private readonly form: FormState
  private readonly uploads: UploadStore
  private readonly offline: FileSources['offline']
  /** Whose form it is, also when somebody has to sign in again over it. */
  private owner: FileOwner
  private readonly stopFollowing: () => void
  private readonly releaseCopies: () => void

  constructor(viewModel: FormViewModel, form: FormState, sources: FileSources) {
    this.viewModel = viewModel
    this.form = form
    this.uploads = sources.uploads
    this.offline = sources.offline
    this.owner = sources.uploads.account
    this.stored = new StoredFiles(viewModel, sources)
    makeObservable<this, 'items'>(this, {
      items: computed,
      underWay: computed,
      failed: computed,
      camera: observableRef,
      setCamera: action,
      attach: action,
      goOn: action,
      dropFailed: action,
    })
    this.stopFollowing = reaction(
      () => this.items.filter((item) => item.status === 'done' || !this.isHeld(item)),
      (items) => items.forEach((item) => this.end(item)),
    )
    this.releaseCopies = sources.queue.copies.hold(() => {
      const held = viewModel.fieldsToBeUploaded.map((key) => [form.initialValueOf(key), ...this.valuesOf(key)])
      return [JSON.stringify([...this.added, held])]
    })
  }

  get underWay() {
    return this.items.filter((item) => item.isUnderWay)
  }

  get failed() {
    return this.items.filter(({ status }) => status === 'failed')
  }

  /** Gives the files that the form holds now to the values of an entry. */
  handOver(values: FormValues): FormValues {
    const held = this.viewModel.fieldsToBeUploaded.map((key) => [key, this.form.values[key] ?? null])
    return { ...values, ...Object.fromEntries(held) }
  }

  /** What becomes of a file that a field holds; nothing when it has arrived. */
  uploadOf(pair: string): UploadItem | undefined {
    return this.items.find(({ uploadId }) => uploadId === pair)
  }

  /** The path of a picture on this device. What is still on its way is here already. */
  async fetchThumbnail(pair: string, recordId?: number) {
    await this.uploadOf(pair)?.keep()
    return this.stored.fetchThumbnail(pair, recordId)
  }

  setCamera(camera: OpenCamera | null) {
    this.camera = camera
  }

  /** Adds what was picked to the files that stand at the path by now. */
  add(path: string, picked: readonly PickedFile[]) {
    const { key } = readPath(path)
    const field = this.viewModel.selectedForm.formFields.find(({ safeName }) => safeName === key)
    if (!field) return
    const { size: fileSize } = fileLimits(field)
    const refusal = i18n.t('components.form.file-upload-field.file-size-limit', { fileSize })
    this.attach(
      picked.map((file) => ({ ...file, refusal: isTooLarge(file.size, fileSize) ? refusal : undefined })),
      (pairs) => this.form.handleChange(path, [...filePairsIn(this.form.valueAt(path)), ...pairs].join('|')),
    )
  }

  /** For a form that opens again, after the system has ended the app under this camera. */
  async addLostPhoto(camera: OpenCamera) {
    // Until the form holds the photo, the next start looks for it once more.
    this.setCamera(camera)
    try {
      const picked = await pickers.findLostPhoto(camera.openedAt)
      if (picked.length > 0) this.add(camera.path, picked)
    } catch (error) {
      logFailure('[UPLOADS] A photo that was taken is gone', error)
    }
    if (this.camera === camera) this.setCamera(null)
  }

  /** Sends the files on their way. `hold` has the field hold their pairs. */
  attach(files: readonly NewFile[], hold: (pairs: readonly string[]) => void) {
    this.owner ??= this.uploads.account
    const isOfflineEntry = isKeptHere(this.viewModel, this.offline)
    hold(
      files.map(({ refusal, ...picked }) => {
        const file = AddedFile.pick(this.owner, picked)
        this.send(file, isOfflineEntry, refusal)
        return file.pair
      }),
    )
  }

  retry({ uploadId }: UploadItem) {
    this.uploads.retryUploadById(uploadId)
  }

  /**
   * The gate in front of every entry that leaves the form: each file is on the server then or, for an entry that waits on
   * this device, has a copy here. Whatever isn't counts as failed. What has failed before, as without a connection, is tried
   * once more.
   */
  async complete(isOfflineEntry: boolean) {
    if (isOfflineEntry) for (const { uploadId } of this.items) this.uploads.keepOnDeviceById(uploadId)
    for (const item of this.failed) if (item.canRetry) this.retry(item)
    this.sendRest(isOfflineEntry)
    await when(() => this.underWay.length === 0)
  }

  /** Sends what the form holds and the server doesn't have, as far as it isn't on its way. */
  private sendRest(isOfflineEntry = isKeptHere(this.viewModel, this.offline)) {
    const held = this.viewModel.fieldsToBeUploaded.flatMap((key) => filePairsIn(this.form.values[key]))
    for (const pair of new Set(held)) {
      if (!isOnServer(pair) && !this.uploadOf(pair)) this.send(new AddedFile(this.owner, pair), isOfflineEntry)
    }
  }

  /** What was left unfinished goes on. `former` are the files of one that the version before has left. */
  goOn(former: UnfinishedForm['files'] = {}) {
    // The server shows nobody the files of an entry that it doesn't have.
    for (const pair of this.owner ? recordedFiles(this.owner) : []) {
      const stored = storedPairOf(this.owner, pair)
      if (stored) this.stored.remember(stored, getFileInfo(pair).filePath)
    }
    for (const [pair, file] of Object.entries(former)) {
      this.attach([file], ([added = null]) => this.replacePair(pair, added))
    }
    this.sendRest()
  }

  /** Names files as the server does, if that has the entry: only then can the two be compared. */
  asStored(values: FormValues): FormValues {
    if (isKeptHere(this.viewModel, this.offline)) return values
    const named = this.viewModel.fieldsToBeUploaded
      .filter((key) => key in values)
      .map((key) => [key, replaceFilePairs(values[key], (pair) => storedPairOf(this.owner, pair) ?? pair)])
    return { ...values, ...Object.fromEntries(named) }
  }

  /** Takes the files that didn't arrive out of the form. */
  dropFailed() {
    for (const { uploadId } of this.failed) this.replacePair(uploadId, null)
  }

  /** For when the form has left the screen. */
  async close() {
    this.stopFollowing()
    for (const { uploadId } of this.items) this.uploads.cancelUploadById(uploadId)
    await this.stored.close().finally(this.releaseCopies)
  }

  private send(added: AddedFile, isOfflineEntry: boolean, refusal?: string) {
    const { fileName, filePath, fileType, pair } = added
    this.added.add(pair)
    this.pairs.add(pair)
    this.uploads.queueUpload({ uploadId: pair, fileName, filePath, fileType, added, isOfflineEntry, refusal })
  }

  private get items() {
    return this.uploads.uploads.filter(({ uploadId }) => this.pairs.has(uploadId))
  }

  /** What the form asks for now, and what it will ask for again. */
  private valuesOf(key: string) {
    return [this.form.values[key], this.form.asideAt(key)]
  }

  private isHeld({ uploadId }: UploadItem) {
    return this.viewModel.fieldsToBeUploaded.some((key) => this.valuesOf(key).flatMap(filePairsIn).includes(uploadId))
  }

  /** A file that has arrived gets its own pair. One that no field holds any more isn't sent. */
  private end({ filePath, stored, uploadId }: UploadItem) {
    if (stored) {
      const pair = filePair(stored.id, stored.name)
      this.stored.remember(pair, filePath)
      this.replacePair(uploadId, pair)
    }
    this.pairs.delete(uploadId)
    this.uploads.cancelUploadById(uploadId)
  }

  private replacePair(former: string, replacement: string | null) {
    const replace = (pair: string) => (pair === former ? replacement : pair)
    for (const key of this.viewModel.fieldsToBeUploaded) {
      const value = this.form.values[key]
      if (filePairsIn(value).includes(former)) this.form.setFieldValue(key, replaceFilePairs(value, replace))
      const aside = this.form.asideAt(key)
      if (filePairsIn(aside).includes(former)) this.form.replaceAside(key, replaceFilePairs(aside, replace))
    }
  }
}
