/*
 * Shows the signed-in user in a bottom sheet, above the ways to the account settings, to another
 * account and out. The parent holds the ref of the sheet and decides what signing out does. Each
 * way tells the sheet to close and then takes its step.
 */
import { observer } from 'mobx-react-lite'
import type { RefObject } from 'react'

import { Avatar, BottomSheet, type BottomSheetModal, Card, ListItem } from '@/components'
import { useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { useUser } from '@/session'
import { useTheme } from '@/theme'

import { displayName } from './displayName'

interface ProfileSheetProps {
  /**
   * Null while no sheet is mounted, hence the optional call in `close`.
   */
  sheet: RefObject<BottomSheetModal | null>
  onSignOut: () => void
}

/** What the signed-in user can do with their account. */
export const ProfileSheet = observer(({ sheet, onSignOut }: ProfileSheetProps) => {
  const navigation = useAppNavigation()
  // Without a user the sheet can still be drawn: the name becomes 'Unknown' and the subtitle stays
  // empty.
  const { user } = useUser()
  const { t } = useTranslation()
  const { applyStyle, getColor, getSize } = useTheme()
  // Gives a handler, so `close(onSignOut)` does nothing until the press. The step may leave this
  // screen, so the sheet is told to close first, though nothing waits until it has.
  const close = (step: () => void) => () => {
    sheet.current?.close()
    step()
  }
  const white = getColor('text-white')
  const danger = getColor('text-danger-400')

  return (
    <BottomSheet aria-label={displayName(user)} bottomSheetRef={sheet}>
      <Card
        leftSideRender={<Avatar avatarId={user?.avatarId} size={getSize('w-11')} style={applyStyle('my-2 ml-4')} />}
        showIcon={false}
        subtitle={user?.emailAddress ?? ''}
        title={displayName(user)}
      />
      <ListItem
        iconColor={white}
        iconName="account-cog"
        rightElement="none"
        title={t('screens.settings.account-settings.title')}
        onPress={close(() => navigation.navigate('ProfileScreen'))}
      />
      <ListItem
        iconColor={white}
        iconName="account-box-multiple"
        rightElement="none"
        title={t('screens.settings.switch-accounts')}
        onPress={close(() => navigation.navigate('SwitchAccount'))}
      />
      <ListItem
        iconColor={danger}
        iconName="logout-variant"
        rightElement="none"
        title={t('screens.settings.sign-out')}
        titleStyle={{ color: danger }}
        onPress={close(onSignOut)}
      />
    </BottomSheet>
  )
})
