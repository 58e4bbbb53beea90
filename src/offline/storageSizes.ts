import { files } from '@/platform/transfer'

const UNITS = ['B', 'KB', 'MB', 'GB', 'TB']

/** In whole numbers of the largest unit that has any. */
export function formatSize(bytes: number) {
  if (bytes < 1) return '0 B'
  const unit = Math.min(Math.floor(Math.log(bytes) / Math.log(1024)), UNITS.length - 1)
  return `${Math.round(bytes / 1024 ** unit)} ${UNITS[unit]}`
}

const byteCount = (value: unknown) => new TextEncoder().encode(JSON.stringify(value)).length

/** How the device's room is shared out, in bytes. `kept` is what it keeps for working without a connection. */
export async function measureStorage(kept: readonly unknown[]) {
  const [total, free] = await Promise.all([files.totalSpace(), files.freeSpace()])
  const download = kept.reduce<number>((sum, part) => sum + byteCount(part), 0)
  // An empty list takes some bytes, too.
  return { total, free, other: total - free, download: download < 1024 ? 0 : download }
}

export type StorageSizes = Awaited<ReturnType<typeof measureStorage>>
