/*
 * Reports on a person's upload and gives the address of a file. Uploads are keyed by person, so
 * there is one status for each, which lasts until it is cleared or replaced.
 */
import type { UploadStatusReply } from '../../src/api/records.ts'
import type { Organisation } from '../organisation.ts'
import type { Operations } from './call.ts'

/** The app puts "https" in place of "http" and adds the person's token. */
const fileAddress = ({ host, name }: Organisation, id: number) => `http://${host}/${name}/file?id=${id}`

export const fileOperations: Operations = {
  'fileupload/clearUploadStatus': ({ organisation, person }) => {
    organisation.uploads.delete(person)
    return null
  },

  'fileupload/getUploadStatus': ({ organisation, person }): UploadStatusReply => {
    const file = organisation.uploads.get(person)
    // With nothing recorded, the upload counts as unfinished and the reply carries no data. The
    // file's id, name and address come only once it is there.
    if (!file) return { uploadStatus: { finished: false } }
    const { id, name } = file
    return { uploadStatus: { finished: true }, data: [{ value: { id, name, url: fileAddress(organisation, id) } }] }
  },

  'fileupload/getFileForID': ({ organisation, args }) => ({
    value: { url: fileAddress(organisation, args.number('id')) },
  }),
}
