/*
 * Shows one person's picture, name and contact fields, read-only. The id from the route goes to a
 * hook that gives back a person, a failure or neither, and that decides between the fields, an
 * error with a retry, and a loading text. The fields are worked out as plain data first, and one
 * row component turns each into a link, a copyable row or plain text. Copying runs through a
 * callback of the screen, which also owns the notice.
 */
import { observer } from 'mobx-react-lite'
import { ScrollView, View } from 'react-native'

import { profileImageUrl } from '@/api'
import {
  Busy,
  Dialog,
  Column,
  Divider,
  FailedFetch,
  H2,
  Label,
  openURL,
  PressableRow,
  ScreenContainer,
  useNotice,
  withoutLongPress,
} from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useOffline } from '@/offline'
import { clipboard } from '@/platform/clipboard'
import { useDateFormat, useUser } from '@/session'
import { useTheme } from '@/theme'

import { fullName } from '../names'
import { Onboarding } from './athleteProfile/Onboarding'
import { type ProfileField, profileFields } from './athleteProfile/profileFields'
import { ProfileImage } from './athleteProfile/ProfileImage'
import { usePerson } from './athleteProfile/usePerson'

/** Who a person is and how to reach them. Nothing can be changed here. */
export const AthleteProfileScreen = observer(({ route }: ScreenProps<'AthleteProfile'>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { isOfflineMode } = useOffline()
  const user = useUser()
  const dateFormat = useDateFormat()
  const { person, failure, tryAgain } = usePerson(route.params.userId)
  const { notice, show } = useNotice(3000)

  // The notice waits for the clipboard: if writing fails, the await throws and no success is
  // shown.
  const copy = async ({ text, notice: done }: NonNullable<ProfileField['copy']>) => {
    await clipboard.write(text)
    show(done, 'success')
  }

  // Onboarding stands beside the scroll view, not in it, and needs a loaded person, the permission
  // and online mode all at once. A field's key joins label and value, so rows that share a label
  // stay distinct as long as their values differ.
  return (
    <ScreenContainer
      showBackButton
      headerRight={<Label>{t('screens.athlete-profile.read')}</Label>}
      onPressBack={route.params.onBackPress}
    >
      {person ? (
        <ScrollView testID="category-section">
          <Column>
            <View style={applyStyle('items-center gap-4 p-4')}>
              <ProfileImage circle profileImageUrl={profileImageUrl(person)} />
              <H2 numberOfLines={1}>{fullName(person)}</H2>
            </View>
            <Divider />
            {profileFields(person, t, dateFormat).map((field) => (
              <Field key={field.label + field.value} field={field} onCopy={copy} />
            ))}
          </Column>
        </ScrollView>
      ) : (
        <Missing failure={failure} onTryAgain={tryAgain} />
      )}
      {person && user.hasPermission('User Onboarding') && !isOfflineMode && <Onboarding userId={person.id} />}
      {notice}
    </ScreenContainer>
  )
})

/**
 * Drawn only while there is no person. Without a failure the fetch counts as still running, so the
 * loading text shows until one of the two arrives.
 */
const Missing = ({ failure, onTryAgain }: { failure: unknown; onTryAgain: () => void }) => {
  const { t } = useTranslation()
  if (!failure) return <Busy text={t('screens.athlete-profile.loading')} />
  return <FailedFetch failure={failure} title={t('errors.profile-not-loaded')} onTryAgain={onTryAgain} />
}

interface FieldProps {
  field: ProfileField
  onCopy: (copy: NonNullable<ProfileField['copy']>) => void
}

const Field = ({ field: { label, value, address, copy }, onCopy }: FieldProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // Does nothing for a field without copy data. The long press and its substitute for people who
  // can't press long share this handler.
  const copyIt = () => copy && onCopy(copy)
  // An empty label gives an empty id here; the row then passes undefined instead, so unlabelled
  // rows carry no test id.
  const testID = label && `field-${label}`
  return (
    <PressableRow
      style={applyStyle('gap-4 px-4 py-3 min-h-12')}
      testID={testID || undefined}
      {...(address && { role: 'link', onPress: () => openURL(address) })}
      {...(copy && { onLongPress: copyIt, ...withoutLongPress(t('components.table-tooltip.copy'), copyIt) })}
    >
      <Label style={applyStyle('text-grayscale-400')}>{label}</Label>
      <Dialog
        style={applyStyle(`flex-1 min-w-0 text-right ${address ? 'text-brand-500' : ''}`)}
        testID={testID && `${testID}-value`}
      >
        {value}
      </Dialog>
    </PressableRow>
  )
}
