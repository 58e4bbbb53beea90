export interface DownloadRequest {
  /** A server address, or a local file's path. */
  address: string
  headers?: Readonly<Record<string, string>>
  /** Where the file goes. Its folder is made, and a file that stands there is replaced once the new one has arrived. */
  path: string
  /** The received share in whole percent, at most every 250 ms. */
  onProgress?: (percent: number) => void
}

export interface NamedDownloadRequest {
  address: string
  headers?: Readonly<Record<string, string>>
  folder: string
}

export interface UploadFile {
  /** Also the address that a picker gave. */
  path: string
  name: string
  type: string
}

export interface UploadRequest {
  address: string
  /** "Content-Type" is always that of a form with parts. */
  headers?: Readonly<Record<string, string>>
  /** The parts in their order: a file, or a text. */
  parts: readonly (readonly [name: string, content: UploadFile | string])[]
  /** The sent share in whole percent, at most every 250 ms. */
  onProgress?: (percent: number) => void
}

export interface Upload {
  /** Rejects with an `HttpFailure` when the server refuses it, when no answer arrives and when it is cancelled. */
  done: Promise<void>
  cancel(): void
}

/** Files between the server and this device. */
export interface Transfer {
  /** Rejects with an `HttpFailure` for every status but 200 to 299 and when no answer arrives; then nothing is written. */
  download(request: DownloadRequest): Promise<void>
  /** Like `download`, but the answer's name and type make the file's name. Gives its path. */
  downloadNamed(request: NamedDownloadRequest): Promise<string>
  upload(request: UploadRequest): Upload
}

/** Paths are absolute, with or without "file://" before them. Every operation rejects when the system refuses it. */
export interface FileSystem {
  /** Without "/" at the end, like every path given here. The system may empty it when space runs out. */
  readonly cacheFolder: string
  /** Kept until the app deletes its files. */
  readonly downloadsFolder: string
  /** Where a path that was kept for long leads now: iOS moves the app's folders with every update. */
  locate(path: string): string
  /** What an image view shows a file of this device by. */
  addressForView(path: string): Promise<string>
  exists(path: string): Promise<boolean>
  /** With the folders above it; does nothing when it is there. */
  makeFolder(path: string): Promise<void>
  /** Replaces a file that stands there, and makes its folder. */
  copy(from: string, to: string): Promise<void>
  /** Like `copy`, but nothing stays at the old place. */
  move(from: string, to: string): Promise<void>
  /** A file, or a folder with all that is in it. Does nothing when nothing stands there. */
  remove(path: string): Promise<void>
  /** In bytes, like the free space. */
  totalSpace(): Promise<number>
  freeSpace(): Promise<number>
  /** Shows a file in the system's viewer or another app; false when nothing on the device can. */
  open(path: string): Promise<boolean>
}
