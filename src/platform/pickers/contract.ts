export interface PickedFile {
  name: string
  /** In bytes. */
  size: number
  /** Of its content, as "image/jpeg". Pictures come in a form that every browser shows, where the device can make it. */
  type: string
  /** The app may read what is there until `release`. */
  path: string
}

export type PhotoSource = 'camera' | 'library'

/** The user, or the device, lets the app take no photos from there. */
export class PhotosRefused extends Error {
  override name = 'PhotosRefused'
}

/** What the user gives to the app. None of these needs a right to look through the user's files. */
export interface Pickers {
  /** Empty when the user changes their mind. Rejects when the system has no picker, or can't read a file. */
  pickFiles(options: { imagesOnly: boolean; several: boolean }): Promise<readonly PickedFile[]>
  /** As `pickFiles`, for one photo. Rejects with `PhotosRefused`, too. */
  pickPhoto(source: PhotoSource): Promise<readonly PickedFile[]>
  /**
   * The photo that was taken with the camera which opened at the given time, when the system had ended the app under it. Android
   * does so where the camera needs the memory, and never tells what became of the photo. It's there until `release`.
   */
  findLostPhoto(openedAt: number): Promise<readonly PickedFile[]>
  /**
   * Has the user choose where outside the app a copy of a file goes; false when they change their mind. Only Android has
   * it: elsewhere the viewer of a file saves it.
   */
  saveCopy(path: string, name: string): Promise<boolean>
  /** Deletes the app's copy, if it has one. */
  release(path: string): Promise<void>
}
