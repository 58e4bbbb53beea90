/*
 * Runs the form writer on files held in a map and compares the written form byte by byte. The
 * faked library and the faked `localFiles` work on the same map, so a test puts sources in, calls
 * the writer and then looks for the form or for leftovers.
 */
import { writeFormFile } from './formFile'

/**
 * Jest lifts `jest.mock` above the imports and lets its factories use outer variables only when
 * their names begin with "mock".
 */
const mockFiles = new Map<string, Buffer>()

jest.mock('expo-file-system', () => ({ FileMode: { ReadOnly: 'r', WriteOnly: 'w' } }))
const mockFileAt = (path: string) => ({
  path,
  get exists() {
    return mockFiles.has(path)
  },
  create: () => mockFiles.set(path, Buffer.alloc(0)),
  copy: async (to: { path: string }) => mockFiles.set(to.path, mockFiles.get(path)!),
  delete: () => mockFiles.delete(path),
  open() {
    let offset = 0
    return {
      async readBytes(length: number) {
        // As from a cloud, which tells no size.
        if (path.startsWith('content:')) return Buffer.alloc(0)
        const content = mockFiles.get(path)
        if (!content) throw new Error('No such file')
        offset += length
        // Past the end this gives an empty buffer, which is what ends the writer's reading loop.
        return content.subarray(offset - length, offset)
      },
      writeBytes: async (bytes: Uint8Array) => mockFiles.set(path, Buffer.concat([mockFiles.get(path)!, bytes])),
      close() {},
    }
  },
})
beforeEach(() => mockFiles.clear())

jest.mock('./localFiles', () => ({
  fileAt: (path: string) => mockFileAt(path),
  // The writer asks for the form first and creates it at once, so a request made while "form"
  // exists must be for the copy.
  temporaryFile: () => mockFileAt(mockFiles.has('form') ? 'copy' : 'form'),
}))

it('writes the parts in their order, a large file whole, and names that cannot break the form', async () => {
  // More than two chunks of 1,048,576 bytes, so it takes three filled reads, the last of 402,848
  // bytes. The pattern is 7 bytes long, so the first cut falls between "\r" and "\n" and the
  // second inside the two bytes of "ä": treating chunks as text would show. The line breaks and
  // dashes also look like the start of a boundary.
  const recording = Buffer.alloc(2_500_000, 'äx\r\n--')
  mockFiles.set('/recording', recording)
  const { contentType } = await writeFormFile([
    ['filedata', { path: '/recording', name: 'Anna "Sprint"\r\nü.mov', type: 'video/quicktime' }],
    ['processorkey', 'document-key'],
  ])

  const boundary = contentType.replace('multipart/form-data; boundary=', '')
  const head = [
    `--${boundary}`,
    'Content-Disposition: form-data; name="filedata"; filename="Anna %22Sprint%22 ü.mov"',
    'Content-Type: video/quicktime',
  ]
  // The empty first entry yields the line break that ends the recording before the next boundary.
  const rest = ['', `--${boundary}`, 'Content-Disposition: form-data; name="processorkey"', '', 'document-key']
  const expected = [`${head.join('\r\n')}\r\n\r\n`, recording, `${rest.join('\r\n')}\r\n--${boundary}--\r\n`]
  expect(mockFiles.get('form')?.equals(Buffer.concat(expected.map((part) => Buffer.from(part))))).toBe(true)
})

it("writes another app's file whole, and keeps no copy of it", async () => {
  // Read directly, this address yields no bytes, so the content can only arrive by way of the
  // copy.
  mockFiles.set('content://cloud/1', Buffer.from('all of it'))
  await writeFormFile([['filedata', { path: 'content://cloud/1', name: 'a', type: 'b' }]])
  expect(mockFiles.get('form')?.toString()).toContain('\r\n\r\nall of it\r\n--')
  expect([...mockFiles.keys()]).not.toContain('copy')
})

it('leaves no half-written form behind', async () => {
  // Opening the missing file succeeds here and only the first read throws, when the form already
  // holds the head of the part.
  await expect(writeFormFile([['filedata', { path: '/gone', name: 'a', type: 'b' }]])).rejects.toThrow('No such file')
  expect(mockFiles.has('form')).toBe(false)
})
