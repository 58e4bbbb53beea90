/*
 * Turns a stored text into the address of a video and plays it from there. A text that gives no
 * address shows a message instead. Otherwise VideoFrame goes from loading to ready or failed, as
 * the player reports, and the button of the failed view leads back to loading.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { View } from 'react-native'

import { kelvoraAPI } from '@/api'
import { Body, Busy, Button, Icon } from '@/components'
import { useTranslation } from '@/i18n'
import { useOffline } from '@/offline'
import { device } from '@/platform/device'
import { Video } from '@/platform/video'
import { useTheme } from '@/theme'

import { asText } from '../../values'
import type { FieldInputProps } from './contract'

/** The value is a repository, the video's id there and its category. */
function addressOf(value: string) {
  // Encoded after the split, so that a character such as "&" inside a part can't end its query
  // parameter. "a|b|c" gives repo=a, id=b and category=c; "a|b" has no category and gives no
  // address, as does an empty part.
  const [repository, id, category] = value.split('|').map(encodeURIComponent)
  if (!repository || !id || !category) return undefined
  return `${kelvoraAPI.kelvoraAPIUrl}/externalvideo?repo=${repository}&id=${id}&category=${category}`
}

/** Plays a video that the organisation's site has elsewhere. Nobody can change which one. */
export const ExternalVideoField = ({ value, label }: FieldInputProps) => {
  const { t } = useTranslation()
  const address = addressOf(asText(value))
  if (!address) return <Body>{t('components.form.external-video-field.no-video-found')}</Body>
  // The key gives another address a new frame, which starts at 'loading' and doesn't take over a
  // 'failed' from the video before.
  return <VideoFrame key={address} address={address} label={label} />
}

const VideoFrame = ({ address, label }: { address: string; label: string }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const [state, setState] = useState<'loading' | 'ready' | 'failed'>('loading')
  // The player is unmounted here, so trying again mounts a new one rather than going on with the
  // one that failed.
  if (state === 'failed') return <FailedVideo onTryAgain={() => setState('loading')} />
  // While loading, the player is already mounted but transparent: its own onReady is what ends the
  // loading, so it can't wait for that to be drawn.
  return (
    <View style={applyStyle('h-52 justify-center rounded-md overflow-hidden bg-accent-900')}>
      {state === 'loading' && <Busy text={t('components.form.external-video-field.loading-video')} />}
      <Video
        address={address}
        label={label}
        style={applyStyle(`absolute inset-0 w-full h-full ${state === 'loading' ? 'opacity-0' : ''}`)}
        onFailure={() => setState('failed')}
        onReady={() => setState('ready')}
      />
    </View>
  )
}

const PLATFORMS = { android: 'Android', ios: 'iOS', web: 'Web' }

const FailedVideo = observer(({ onTryAgain }: { onTryAgain: () => void }) => {
  const { applyStyle, getColor } = useTheme()
  const { t } = useTranslation()
  const { isOfflineMode } = useOffline()
  return (
    <View style={applyStyle('items-center gap-3 p-4')}>
      <Icon color={getColor('text-danger-400')} name="alert-circle" />
      <Body role="alert" style={applyStyle('text-center text-danger-400')}>
        {isOfflineMode
          ? t('components.form.external-video-field.cannot-load-video-file-offline')
          : t('components.form.external-video-field.cannot-play-video-file', { platform: PLATFORMS[device.platform] })}
      </Body>
      <Button type="outline" onPress={onTryAgain}>
        {t('errors.try-again')}
      </Button>
    </View>
  )
})
