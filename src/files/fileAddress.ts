import { IFileUploadService, withHttps } from '@/api'

/** The server's number for files of entries. */
const ENTRY_FILE = 0

/** Where a file of an entry, or of a database record, can be had. Rejects when the server has no address for it. */
export async function getFileUrlByIdandEventId(fileId: number | string, eventId: number | string) {
  const reply = await IFileUploadService.getFileForID(ENTRY_FILE, Number(eventId), Number(fileId))
  const address = reply?.value?.url
  if (!address) throw new Error('The server has no address for the file')
  return withHttps(address)
}
