/*
 * Shows a progress bar during a sync and otherwise the time of the last one. SyncProgress rounds
 * and caps the percentage, and ProgressBar animates its width towards it while screen readers get
 * the new value at once.
 */
import { useEffect } from 'react'
import { View } from 'react-native'
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated'

import { Body } from '@/components'
import { formatDate, formatTime, useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

interface SyncProgressProps {
  /**
   * Only undefined means that there was no sync; 0 is formatted as a time.
   */
  lastSyncTime: number | undefined
  isSyncing: boolean
  /** In percent. */
  syncProgress: number
}

const GROWTH = 500

/** How far the sync has come or, while none is under way, when there was one. */
export const SyncProgress = ({ lastSyncTime, isSyncing, syncProgress }: SyncProgressProps) => {
  const { t } = useTranslation()
  // 99.6 and 104 both give 100, which keeps the value within aria-valuemax.
  if (isSyncing) return <ProgressBar progress={Math.min(Math.round(syncProgress), 100)} />
  return (
    <Body>
      {lastSyncTime === undefined
        ? t('screens.healthkit.configuration.not-yet-synced')
        : `${formatDate(lastSyncTime, 'PP')}, ${formatTime(lastSyncTime)}`}
    </Body>
  )
}

const ProgressBar = ({ progress }: { progress: number }) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  // Takes only the first progress, so a bar that appears at 40 starts there instead of growing
  // from 0. Later values arrive through the effect.
  const width = useSharedValue(progress)
  useEffect(() => width.set(withTiming(progress, { duration: GROWTH })), [progress, width])
  const growing = useAnimatedStyle(() => ({ width: `${width.get()}%` }))
  return (
    <View
      accessible
      aria-label={t('screens.healthkit.configuration.syncing')}
      aria-valuemax={100}
      aria-valuemin={0}
      aria-valuenow={progress}
      role="progressbar"
      style={applyStyle('w-full h-2 my-1.5 rounded-full overflow-hidden bg-grayscale-600')}
    >
      <Animated.View style={[applyStyle('h-full rounded-full bg-brand-500'), growing]} />
    </View>
  )
}
