/** The entry itself lacks something, and no server can help. The message is for the user. */
export class Unsendable extends Error {
  override name = 'Unsendable'
}
