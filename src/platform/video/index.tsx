/*
 * Plays a video with expo-video and tells the caller when the player becomes ready or fails.
 */
import { useVideoPlayer, VideoView } from 'expo-video'
import { useEffect, useEffectEvent } from 'react'

import { localAddress } from '../http'

import type { VideoProps } from './contract'

export * from './contract'

export const Video = ({ address, label, style, onReady, onFailure }: VideoProps) => {
  const player = useVideoPlayer(localAddress(address))
  // Calls the newest handlers, so the effect depends on the player alone and handlers that change
  // with each render cause no new subscription.
  const follow = useEffectEvent((status: string) => {
    if (status === 'readyToPlay') onReady()
    if (status === 'error') onFailure()
  })
  useEffect(() => {
    // The player may have reached its status before the listener is added, and that change would
    // not be told again.
    follow(player.status)
    const subscription = player.addListener('statusChange', ({ status }) => follow(status))
    return () => subscription.remove()
  }, [player])
  return <VideoView accessibilityLabel={label} contentFit="contain" nativeControls player={player} style={style} />
}
