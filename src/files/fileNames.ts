/** In bytes: file systems take 255, and a copy's name begins with a marker. */
const LONGEST_NAME = 200
const LONGEST_SHOWN_NAME = 23

const LONGEST_EXTENSION = 16

const byteCount = (text: string) => new TextEncoder().encode(text).length

/** The text before the last dot, and what follows it. A name that ends with a dot has no extension. */
export function splitName(name: string): { stem: string; extension: string | undefined } {
  const dot = name.lastIndexOf('.')
  if (dot === -1) return { stem: name, extension: undefined }
  return { stem: name.slice(0, dot), extension: name.slice(dot + 1) || undefined }
}

/**
 * The name that a file has everywhere, from the moment that somebody picks it: one segment of a path on every system,
 * and without the "|" that separates the parts of a form's value.
 */
export function safeFileName(name: string) {
  const plain = name
    .normalize('NFC')
    .replaceAll(/[\p{Cc}"*/:<>?\\|]/gu, '_')
    .replaceAll(/^[\s.]+|[\s.]+$/g, '')
  const { stem, extension = '' } = splitName(plain)
  const end = extension && extension.length <= LONGEST_EXTENSION ? `.${extension}` : ''
  const letters = Array.from(end ? stem : plain)
  while (byteCount(letters.join('') + end) > LONGEST_NAME) letters.pop()
  return letters.join('') + end || 'file'
}

/** Says of a longer name how it begins, and what kind of file it is. */
export function truncateFileName(name: string, extension = '') {
  if (name.length > LONGEST_SHOWN_NAME) return name.slice(0, LONGEST_SHOWN_NAME) + (extension && `...${extension}`)
  return name + (extension && `.${extension}`)
}

export const isImageFile = (nameOrExtension: string) => /(?:png|jpe?g|gif)$/i.test(nameOrExtension)

const FILE_TYPES = new Map([
  ['csv', 'text/csv'],
  ['doc', 'application/msword'],
  ['docx', 'application/vnd.openxmlformats-officedocument.wordprocessingml.document'],
  ['gif', 'image/gif'],
  ['jpeg', 'image/jpeg'],
  ['jpg', 'image/jpeg'],
  ['mov', 'video/quicktime'],
  ['mp4', 'video/mp4'],
  ['pdf', 'application/pdf'],
  ['png', 'image/png'],
  ['ppt', 'application/vnd.ms-powerpoint'],
  ['pptx', 'application/vnd.openxmlformats-officedocument.presentationml.presentation'],
  ['txt', 'text/plain'],
  ['xls', 'application/vnd.ms-excel'],
  ['xlsx', 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'],
])

/** Of its content, for a file of which only the name is left. */
export const getFileType = (extension = '') => FILE_TYPES.get(extension.toLowerCase()) ?? 'application/octet-stream'

const FILE_ICONS = [
  [/doc|dotx|dotm/i, 'file-word'],
  [/pdf/i, 'file-pdf-box'],
  [/xls/i, 'file-excel'],
  [/ppt/i, 'file-powerpoint'],
] as const

export const getFileIcon = (extension = '') => FILE_ICONS.find(([kind]) => kind.test(extension))?.[1] ?? 'file'
