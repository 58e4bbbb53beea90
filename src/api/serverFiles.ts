import { localAddress } from '@/platform/http'
import {
  type DownloadRequest,
  type NamedDownloadRequest,
  transfer,
  type Upload,
  type UploadRequest,
} from '@/platform/transfer'

import { formatUrl } from './addresses'
import { kelvoraAPI } from './connection'
import { isForNobody } from './failures'
import type { UserRecord } from './records'
import { leave } from './request'

function isServerAddress(address: string) {
  return address.toLowerCase().startsWith(`${formatUrl(kelvoraAPI.server, true)}/`)
}

/** What pictures and files are asked for with. The session goes to the connected server and to nobody else. */
export function fileHeaders(address: string): Record<string, string> {
  if (!isServerAddress(address)) return {}
  const { sessionToken } = kelvoraAPI
  return { Cookie: `JSESSIONID=${sessionToken};`, 'session-header': sessionToken }
}

/** The address of a person's picture; null without one. A new picture has another address. */
export function profileImageUrl({ id, avatarId = -1 }: { id?: number; avatarId?: number }) {
  if (!id || avatarId === -1) return null
  return `${kelvoraAPI.kelvoraAPIUrl}/profileimage?userid=${id}&cacheKey=${avatarId}`
}

/** The server writes some of its own addresses with "http://", over which no session and no token may go. */
export function withHttps(address: string) {
  return address.replace(/^http:/i, 'https:')
}

/** What the server wants with uploads and the addresses of files. */
export const apiTokenOf = (user: Pick<UserRecord, 'skypeName'> | null | undefined) => user?.skypeName || null

/** A file's address with the user's API token, which only the connected server gets as well. */
export function withApiToken(address: string, token: string | null): string {
  const secure = withHttps(address)
  if (!token || !isServerAddress(secure)) return address
  return `${secure}${secure.includes('?') ? '&' : '?'}token=${token}`
}

/** What an image view needs to show the picture at an address. */
export function imageSource(address: string) {
  const secure = withHttps(address)
  return { uri: localAddress(secure), headers: fileHeaders(secure) }
}

/** Fetches a file of the server, of another one, or of this device. Rejects with a `RequestError`, like those below. */
export const downloadFile = (request: Omit<DownloadRequest, 'headers'>) =>
  leave(fileHeaders(request.address), (headers) => transfer.download({ ...request, headers }))

/** Like `downloadFile`, but the answer's name and type make the file's name. Gives its path. */
export const downloadNamedFile = (request: Omit<NamedDownloadRequest, 'headers'>) =>
  leave(fileHeaders(request.address), (headers) => transfer.downloadNamed({ ...request, headers }))

/** Sends a file. What the server makes of it has to be asked for. */
export function uploadFile(request: Omit<UploadRequest, 'address' | 'headers'>): Upload {
  let upload: Upload | undefined
  const done = leave({}, (headers) => {
    upload = transfer.upload({ ...request, headers, address: `${kelvoraAPI.server}/x/fileupload` })
    return upload.done
  })
  const cancel = () => upload?.cancel()
  const wanted = kelvoraAPI.forOwner(done)
  // Nobody is left whom the file belongs to.
  wanted.catch((error: unknown) => isForNobody(error) && cancel())
  return { done: wanted, cancel }
}
