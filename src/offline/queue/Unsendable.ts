/** The entry itself lacks something, and no server can help. The message is for the user. */
export class Unsendable extends Error {
  override name = 'Unsendable'
  /** The pair of a file that has gone from this device. */
  readonly missingFile: string | undefined

  constructor(message: string, missingFile?: string) {
    super(message)
    this.missingFile = missingFile
  }
}
