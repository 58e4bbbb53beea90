/*
 * Draws a profile picture in a fixed 96 by 96 frame, with a spinner over it until the image has
 * loaded. A missing address or a failed load leads to the default avatar in the same frame, so the
 * layout around it doesn't move.
 */
import { useState } from 'react'
import { Image, View } from 'react-native'

import { imageSource } from '@/api'
import { BusySpinner, DefaultAvatar } from '@/components'
import { useTheme } from '@/theme'

interface ProfileImageProps {
  /** Null for somebody without a picture. */
  profileImageUrl: string | null
  circle?: boolean
}

const SIZE = 96

/** A person's picture, always of the same size; the default one where there is none to be had. */
export const ProfileImage = ({ profileImageUrl, circle = false }: ProfileImageProps) => {
  const { applyStyle, getColor } = useTheme()
  const [state, setState] = useState<'loading' | 'done' | 'failed'>('loading')
  // Half the side makes a full circle: 96 / 2 gives a radius of 48.
  const frame = { borderRadius: circle ? SIZE / 2 : 0, height: SIZE, width: SIZE }

  // An empty address counts as none, like null. After a failure the image is no longer mounted, so
  // it isn't tried again here.
  if (!profileImageUrl || state === 'failed') {
    return (
      <DefaultAvatar
        backgroundColor={getColor('bg-accent-50')}
        height={SIZE}
        iconColor={getColor('bg-accent-300')}
        style={[frame, applyStyle('overflow-hidden')]}
        width={SIZE}
      />
    )
  }
  return (
    <View style={[frame, applyStyle('items-center justify-center overflow-hidden bg-accent-700')]}>
      <Image
        aria-hidden
        resizeMode="cover"
        source={imageSource(profileImageUrl)}
        style={applyStyle('absolute inset-0')}
        onError={() => setState('failed')}
        onLoad={() => setState('done')}
      />
      {state === 'loading' && <BusySpinner />}
    </View>
  )
}
