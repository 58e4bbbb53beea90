import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { Image, type ImageProps, type StyleProp, View, type ViewStyle } from 'react-native'

import { askBehind, IFileUploadService, imageSource, readText, withApiToken } from '@/api'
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
  style?: StyleProp<ViewStyle>
}

/** The round picture of a person. */
export const Avatar = observer(({ avatarId = NO_PICTURE, avatarUrl = '', size, style, ...image }: AvatarProps) => {
  const { applyStyle, getColor } = useTheme()
  const user = useUser()
  const { isOfflineMode } = useOffline()
  const [hasFailed, setHasFailed] = useState(false)
  /** The address of the picture that is there. Until then, and without one, everybody has the same. */
  const [shown, setShown] = useState<string>()
  const [{ id, address, isKnown }, setPicture] = useState({ id: avatarId, address: avatarUrl, isKnown: false })
  // Nobody is shown with the face of the person before.
  if (avatarId !== id) setPicture({ id: avatarId, address: avatarUrl, isKnown: false })

  useEffect(() => {
    if (avatarId === NO_PICTURE || isKnown || isOfflineMode) return undefined
    let isWanted = true
    askBehind(async () =>
      isWanted ? IFileUploadService.getFileForID(PERSON_PICTURE, avatarId, avatarId) : undefined,
    ).then(
      (reply) => isWanted && setPicture({ id: avatarId, address: readText(reply?.value?.url) ?? '', isKnown: true }),
      // Without an answer, what is shown stays.
      () => {},
    )
    return () => {
      isWanted = false
    }
  }, [avatarId, isKnown, isOfflineMode])

  const round = { borderRadius: size / 2, height: size, width: size }
  return (
    <View style={[round, applyStyle('overflow-hidden'), style]}>
      {shown !== address && (
        <DefaultAvatar
          backgroundColor={getColor('bg-accent-50')}
          height={size}
          iconColor={getColor('bg-accent-300')}
          width={size}
        />
      )}
      {/* When the connection is back, a picture that has failed is drawn anew, and so loaded. */}
      {address && !(hasFailed && isOfflineMode) ? (
        <Image
          resizeMode="cover"
          source={{ ...imageSource(withApiToken(address, user.getApiToken())), cache: 'force-cache' }}
          style={[round, applyStyle('absolute')]}
          onError={() => setHasFailed(true)}
          onLoad={() => {
            setHasFailed(false)
            setShown(address)
          }}
          {...image}
        />
      ) : null}
    </View>
  )
})
