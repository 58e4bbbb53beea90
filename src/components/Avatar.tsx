import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Image, type ImageProps, type ImageStyle, type StyleProp, type ViewStyle } from 'react-native'

import { IFileUploadService, imageSource, readText, withApiToken } from '@/api'
import { useOffline } from '@/offline'
import { useUser } from '@/session'
import { useTheme } from '@/theme'

import { DefaultAvatar } from './DefaultAvatar'

const NO_PICTURE = -1
/** The server's number for pictures of people. */
const PERSON_PICTURE = 11

interface AvatarProps extends Omit<ImageProps, 'source' | 'style'> {
  avatarId?: number | undefined
  /** The address to start with. The one that the server gives for `avatarId` replaces it. */
  avatarUrl?: string | undefined
  size: number
  style?: StyleProp<ImageStyle & ViewStyle>
}

/** The round picture of a person. */
export const Avatar = observer(({ avatarId = NO_PICTURE, avatarUrl = '', size, style, ...image }: AvatarProps) => {
  const { applyStyle, getColor } = useTheme()
  const user = useUser()
  const { isOfflineMode } = useOffline()
  const [hasFailed, setHasFailed] = useState(false)
  const [{ id, address, isKnown }, setPicture] = useState({ id: avatarId, address: avatarUrl, isKnown: false })
  // Nobody is shown with the face of the person before.
  if (avatarId !== id) setPicture({ id: avatarId, address: avatarUrl, isKnown: false })

  useEffect(() => {
    if (avatarId === NO_PICTURE || isKnown || isOfflineMode) return undefined
    let isWanted = true
    IFileUploadService.getFileForID(PERSON_PICTURE, avatarId, avatarId).then(
      (reply) => isWanted && setPicture({ id: avatarId, address: readText(reply?.value?.url) ?? '', isKnown: true }),
      // Without an answer, what is shown stays.
      () => {},
    )
    return () => {
      isWanted = false
    }
  }, [avatarId, isKnown, isOfflineMode])

  const round = { borderRadius: size / 2, height: size, width: size }
  // When the connection is back, a picture that has failed is drawn anew, and so loaded.
  if (!address || (hasFailed && isOfflineMode)) {
    return (
      <DefaultAvatar
        backgroundColor={getColor('bg-accent-50')}
        height={size}
        iconColor={getColor('bg-accent-300')}
        style={[round, applyStyle('overflow-hidden'), style]}
        width={size}
      />
    )
  }
  return (
    <Image
      resizeMode="cover"
      source={{ ...imageSource(withApiToken(address, user.getApiToken())), cache: 'force-cache' }}
      style={[round, applyStyle('bg-accent-50'), style]}
      onError={() => setHasFailed(true)}
      onLoad={() => setHasFailed(false)}
      {...image}
    />
  )
})
