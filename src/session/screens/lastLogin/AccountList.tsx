/*
 * Renders saved accounts as rows of user name, application name and one button, followed by a
 * single button for adding another account. It holds no state: pressing a row's button hands that
 * account's id to onChoose, and the caller decides which accounts appear, what the button says and
 * what a choice does.
 */
import { View } from 'react-native'

import { Body, Button, Divider, H4 } from '@/components'
import { useTranslation } from '@/i18n'
import type { SavedAccount } from '@/storage'
import { useTheme } from '@/theme'

interface AccountListProps {
  /**
   * An empty list leaves just the add button. Ids must be unique, as they key the rows.
   */
  accounts: readonly SavedAccount[]
  /** What the button beside each account says. */
  action: string
  onChoose: (id: number) => void
  onAdd: () => void
}

/** Accounts that this device knows, and the way to one that it doesn't. */
export const AccountList = ({ accounts, action, onChoose, onAdd }: AccountListProps) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  return (
    <>
      {accounts.map(({ applicationName, id, username }) => (
        <View key={id}>
          <View style={applyStyle('flex-row items-center gap-3 px-4 py-3')}>
            <View style={applyStyle('flex-1')}>
              <H4>{username}</H4>
              <Body>{applicationName}</Body>
            </View>
            <Button
              aria-label={`${action}: ${username}`}
              style={applyStyle('w-auto')}
              type="pill"
              variant="pill"
              onPress={() => onChoose(id)}
            >
              {action}
            </Button>
          </View>
          <Divider />
        </View>
      ))}
      <View style={applyStyle('items-center p-4')}>
        <Button style={applyStyle('w-auto')} type="pill" variant="pill" onPress={onAdd}>
          {t('screens.last-login.add-new')}
        </Button>
      </View>
    </>
  )
}
