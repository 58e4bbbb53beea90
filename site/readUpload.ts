import type { SiteRequest } from './request.ts'

export interface StoredFile {
  id: number
  name: string
  type: string
  content: Buffer
}

/** The parts of a multipart body by name, each with its header lines. */
const readParts = (body: Buffer, boundary: string) =>
  new Map(
    // One character for each byte, so that texts can be searched and files stay whole.
    body
      .toString('latin1')
      .split(`--${boundary}`)
      .map((part) => /^\r\n(?<header>.*?)\r\n\r\n(?<content>.*)\r\n$/s.exec(part)?.groups)
      .map(({ header = '', content = '' } = {}) => [
        / name="([^"]*)"/.exec(header)?.[1],
        { header, content: Buffer.from(content, 'latin1') },
      ]),
  )

/** An upload and the token of the person who sent it; undefined when the request holds no file. */
export const readUpload = ({ headers, body }: SiteRequest) => {
  const boundary = /^multipart\/form-data;.*boundary="?([^";]+)/.exec(headers['content-type'] ?? '')?.[1]
  if (!Buffer.isBuffer(body) || boundary === undefined) return undefined
  const parts = readParts(body, boundary)
  const file = parts.get('filedata')
  const text = (name: string) => parts.get(name)?.content.toString() ?? ''
  return (
    file && {
      token: text('session-token'),
      name: text('filename') || 'file',
      type: /content-type: *(\S+)/i.exec(file.header)?.[1] ?? 'application/octet-stream',
      content: file.content,
    }
  )
}
