import { useLayoutEffect } from 'react'
import { View } from 'react-native'

import type { VideoProps } from './contract'

export * from './contract'

/** The player on the screen: a test loads the video, or has it fail, by calling the handlers. */
export let shownVideo: VideoProps | null = null

export function Video(props: VideoProps) {
  useLayoutEffect(() => {
    shownVideo = props
    return () => {
      shownVideo = null
    }
  })
  return <View aria-label={props.label} />
}
