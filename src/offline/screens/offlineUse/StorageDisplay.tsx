/*
 * Draws a bar split by how the device's storage is used, and below it a legend with the size of
 * each part. Both run over the same table, so their colours and order agree.
 */
import { View } from 'react-native'

import { Body, H3 } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { formatSize, type StorageSizes } from '../../storageSizes'

/**
 * Each `part` is also the key under which its size is read from `sizes`.
 */
const SEGMENTS = [
  { part: 'other', color: 'bg-info-500', label: 'screens.offline-use-screen.storage-size-other' },
  { part: 'download', color: 'bg-brand-500', label: 'screens.offline-use-screen.storage-size-download' },
  { part: 'free', color: 'bg-grayscale-500', label: 'screens.offline-use-screen.storage-size-free' },
] as const

/** Who takes how much of the device's room. Without sizes it is still being measured. */
export const StorageDisplay = ({ title, sizes }: { title: string; sizes: StorageSizes | null }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // `flexGrow` shares out the width in proportion, so no total is needed: sizes of 60, 10 and 30
  // fill 60, 10 and 30 percent of the bar. Without sizes each part grows by 0 and only the
  // background shows.
  return (
    <View style={applyStyle('gap-3')}>
      <H3>{title}</H3>
      <View style={applyStyle('h-3 flex-row rounded-full overflow-hidden bg-accent-100')}>
        {SEGMENTS.map(({ part, color }) => (
          <View key={part} style={[applyStyle(color), { flexGrow: sizes ? sizes[part] : 0 }]} />
        ))}
      </View>
      {SEGMENTS.map(({ part, color, label }) => (
        <View key={part} accessible style={applyStyle('flex-row items-center')}>
          <View style={applyStyle(`w-3 h-3 mr-2 rounded-full ${color}`)} />
          <Body style={applyStyle('flex-1')}>{t(label)}</Body>
          <Body>{sizes ? formatSize(sizes[part]) : t('screens.offline-use-screen.storage-size-loading')}</Body>
        </View>
      ))}
    </View>
  )
}
