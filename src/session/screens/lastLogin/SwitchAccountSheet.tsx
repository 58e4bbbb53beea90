import type { BottomSheetModal } from '@gorhom/bottom-sheet'
import { observer } from 'mobx-react-lite'
import type { RefObject } from 'react'
import { View } from 'react-native'

import { Body, BottomSheet, Button, Divider, H4 } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { useAccounts } from '../../AccountsProvider'

interface SwitchAccountSheetProps {
  sheetRef: RefObject<BottomSheetModal | null>
  onAdd: () => void
}

/** The other accounts that this device knows. */
export const SwitchAccountSheet = observer(({ sheetRef, onAdd }: SwitchAccountSheetProps) => {
  const store = useAccounts()
  const { t } = useTranslation()
  const { applyStyle } = useTheme()

  const choose = (id: number) => {
    store.switchAccount(id)
    sheetRef.current?.close()
  }

  return (
    <BottomSheet bottomSheetRef={sheetRef} title={t('screens.last-login.switch-account')}>
      {store.accounts
        .filter(({ active }) => !active)
        .map(({ applicationName, id, username }) => (
          <View key={id}>
            <View style={applyStyle('flex-row items-center gap-3 px-4 py-3')}>
              <View style={applyStyle('flex-1')}>
                <H4>{username}</H4>
                <Body>{applicationName}</Body>
              </View>
              <Button
                aria-label={`${t('screens.last-login.switch')}: ${username}`}
                style={applyStyle('w-auto')}
                type="pill"
                variant="pill"
                onPress={() => choose(id)}
              >
                {t('screens.last-login.switch')}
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
    </BottomSheet>
  )
})
