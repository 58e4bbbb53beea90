import { crc32, deflateSync } from 'node:zlib'

type Colour = readonly [red: number, green: number, blue: number]

const chunk = (type: string, content: Buffer): Buffer => {
  const body = Buffer.concat([Buffer.from(type), content])
  const frame = Buffer.alloc(8)
  frame.writeUInt32BE(content.length)
  frame.writeUInt32BE(crc32(body), 4)
  return Buffer.concat([frame.subarray(0, 4), body, frame.subarray(4)])
}

/** A PNG, which phones draw as well as browsers. */
const makePicture = (size: number, colourAt: (x: number, y: number) => Colour): Buffer => {
  const header = Buffer.alloc(13)
  header.writeUInt32BE(size)
  header.writeUInt32BE(size, 4)
  // Eight bits for each of red, green and blue.
  header.set([8, 2], 8)
  const lines = Array.from({ length: size }, (_, y) => [
    0,
    ...Array.from({ length: size }, (__, x) => colourAt(x, y)).flat(),
  ])
  return Buffer.concat([
    Buffer.from('\x89PNG\r\n\x1a\n', 'latin1'),
    chunk('IHDR', header),
    chunk('IDAT', deflateSync(Buffer.from(lines.flat()))),
    chunk('IEND', Buffer.alloc(0)),
  ])
}

const mix = (seed: number, step: number) => ((seed * 2_654_435_761) >>> step) & 0xff

/** A pattern of blocks by which people are told apart. */
export const makePortrait = (id: number): Buffer => {
  const colour: Colour = [70 + (mix(id, 3) >> 1), 70 + (mix(id, 9) >> 1), 70 + (mix(id, 17) >> 1)]
  const blocks = 5
  const size = 120
  return makePicture(size, (x, y) => {
    const column = Math.floor((x * blocks) / size)
    const row = Math.floor((y * blocks) / size)
    const mirrored = Math.min(column, blocks - 1 - column)
    return mix(id * 31 + row * 3 + mirrored, 12) > 120 ? colour : [236, 239, 242]
  })
}

/** What stands behind the head of the app's pages. */
export const makeBackground = (): Buffer =>
  makePicture(256, (x, y) => [10 + (x >> 3), 40 + (y >> 2), 70 + ((x + y) >> 3)])
