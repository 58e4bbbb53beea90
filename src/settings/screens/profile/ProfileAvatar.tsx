/*
 * Draws the user's picture above their name and the name of the application. The state of the
 * upload decides what lies over the picture: a ring while it is under way, a button to try again
 * when it has failed, and a small button in the corner to drop it whenever it isn't under way.
 * Choosing and retrying go straight to `picture`, while dropping is left to the caller.
 */
import { observer } from 'mobx-react-lite'
import { View } from 'react-native'

import { Avatar, FieldErrorText, H3, Icon, ProgressRing, Subtitle, Touchable } from '@/components'
import { useTranslation } from '@/i18n'
import { useAccounts, useUser } from '@/session'
import { useTheme } from '@/theme'

import type { ProfilePicture } from './useProfilePicture'

interface ProfileAvatarProps {
  picture: ProfilePicture
  /** Of the picture that is shown. */
  avatarId: number | undefined
  readOnly: boolean
  /**
   * The caller has to do this because the form may already hold the number of the new picture,
   * which `giveTo` puts there. `picture.forget` only cancels the upload and leaves the form as it
   * is.
   */
  onRestore: () => void
}

/** Whose account it is, with their picture, which a press replaces. */
export const ProfileAvatar = observer(({ picture, avatarId, readOnly, onRestore }: ProfileAvatarProps) => {
  const { applyStyle, getSize } = useTheme()
  const { t } = useTranslation()
  const { currentAccount } = useAccounts()
  const { user } = useUser()
  const { upload } = picture
  const hasFailed = upload?.status === 'failed'
  // Until this is false again the picture can't be pressed: all uploads of a picture share one ID,
  // so a second can't begin beside the first.
  const isUnderWay = upload?.isUnderWay ?? false
  // The box and the picture share one size, so that the covers fit. The ring takes 0.4 of it: 38.4
  // for a size of 96.
  const size = getSize('w-24')
  // The button to try again is drawn after the picture and fills the same box, so it gets the
  // press that would otherwise choose a new picture.
  const cover = [applyStyle('absolute inset-0 items-center justify-center rounded-full bg-accent-900/70')]
  // A missing name leaves no stray space: a first name 'Ann' alone gives 'Ann'. Only without both
  // is it 'Unknown', whereas `displayName` needs both.
  const name = [user?.firstName, user?.lastName].filter(Boolean).join(' ')

  return (
    <View style={applyStyle('items-center gap-1 pb-4')}>
      <View style={{ height: size, width: size }}>
        <Touchable
          aria-label={t('components.form.file-upload-field.upload-image')}
          disabled={readOnly || isUnderWay}
          testID="profile-picture"
          onPress={picture.choose}
        >
          <Avatar avatarId={avatarId} size={size} />
        </Touchable>
        {isUnderWay && (
          <View style={cover}>
            <ProgressRing
              label={t('components.form.file-upload-field.upload-image')}
              progress={upload?.progress ?? 0}
              size={size * 0.4}
            />
          </View>
        )}
        {hasFailed && (
          <Touchable
            aria-label={t('errors.try-again')}
            style={[cover, applyStyle('border border-danger-400')]}
            onPress={picture.retry}
          >
            <Icon name="refresh" size={45} />
          </Touchable>
        )}
        {upload && !isUnderWay && (
          <Touchable
            aria-label={t('components.form.file-upload-field.remove', { fileName: upload.fileName })}
            hitSlop={applyStyle('inset-3')}
            style={applyStyle('absolute top-0 right-0 p-1 rounded-full bg-grayscale-700')}
            testID="restore-picture"
            onPress={onRestore}
          >
            <Icon name={hasFailed ? 'close' : 'restore'} size={16} />
          </Touchable>
        )}
      </View>
      <FieldErrorText error={upload?.errorMessage} style={applyStyle('text-center')} />
      <H3 numberOfLines={1} style={applyStyle('mt-2 text-center')}>
        {name || 'Unknown'}
      </H3>
      <Subtitle style={applyStyle('text-center')}>{currentAccount?.applicationName}</Subtitle>
    </View>
  )
})
