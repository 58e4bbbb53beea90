/*
 * Loads the channels over which codes can reach the user and opens the set-up screen of the one
 * chosen. The server's list decides what is shown and in which order, while a fixed table supplies
 * the texts, icon and route of each channel. Loading and choosing share one busy state, which
 * hides the list, so no second choice can be made while one is under way. Cancelling ends the
 * sign-in through its own hook and shows the same spinner.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'
import { View } from 'react-native'

import { HierarchyOfTrust } from '@/api'
import { Busy, Button, Dialog, Divider, H1, ListItem, type IconName } from '@/components'
import { type TranslationKey, useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useTheme } from '@/theme'

import { useAccounts } from '../AccountsProvider'
import { useMFA } from '../useMFA'
import { useCancelSignIn } from './multiFactor/useCancelSignIn'
import { SignInFrame } from './parts/SignInFrame'
import { useOnOpen } from './parts/useOnOpen'
import { useStep } from './parts/useStep'

/**
 * What the list shows for one channel, and where choosing it leads.
 */
interface MfaOption {
  title: TranslationKey
  subtitle: TranslationKey
  icon: IconName
  /**
   * Literal names in place of a plain string, so that a mistyped route in the table below fails to
   * compile.
   */
  route: 'MFASetupApp' | 'MFASetupEmail' | 'MFASetupSMS'
}

/**
 * The Record type demands an entry for each channel, so a value added to HierarchyOfTrust won't
 * compile until it has texts and a route here. The order of the entries has no effect on the
 * screen.
 */
const OPTIONS: Readonly<Record<HierarchyOfTrust, MfaOption>> = {
  [HierarchyOfTrust.APP]: {
    title: 'screens.mfa-selection.app-option.title',
    subtitle: 'screens.mfa-selection.app-option.subtitle',
    icon: 'cellphone-wireless',
    route: 'MFASetupApp',
  },
  [HierarchyOfTrust.SMS]: {
    title: 'screens.mfa-selection.sms-option.title',
    subtitle: 'screens.mfa-selection.sms-option.subtitle',
    icon: 'message-text-outline',
    route: 'MFASetupSMS',
  },
  [HierarchyOfTrust.EMAIL]: {
    title: 'screens.mfa-selection.email-option.title',
    subtitle: 'screens.mfa-selection.email-option.subtitle',
    icon: 'email-check-outline',
    route: 'MFASetupEmail',
  },
}

interface ChannelListProps {
  channels: readonly HierarchyOfTrust[]
  onChoose: (channel: HierarchyOfTrust) => void
  onReload: () => void
}

/**
 * Holds no state of its own: the choice and the reload both go back to the screen, which runs
 * them.
 */
const ChannelList = ({ channels, onChoose, onReload }: ChannelListProps) => {
  const { applyStyle, getColor } = useTheme()
  const { t } = useTranslation()
  // Empty covers a load that failed, one that was given up and an answer without channels. In each
  // case another try is offered in place of a bare divider.
  if (channels.length === 0) {
    return (
      <Button type="secondary" onPress={onReload}>
        {t('errors.try-again')}
      </Button>
    )
  }
  return (
    <>
      <Divider />
      {channels.map((channel) => {
        // Each channel handed in must have an entry in OPTIONS, since taking fields out of
        // undefined would throw while rendering.
        const { icon, subtitle, title } = OPTIONS[channel]
        return (
          <View key={channel}>
            <ListItem
              description={t(subtitle)}
              iconColor={getColor('text-grayscale-300')}
              iconName={icon}
              onPress={() => onChoose(channel)}
              style={applyStyle('px-0 py-4 rounded-none bg-transparent')}
              title={t(title)}
            />
            <Divider />
          </View>
        )
      })}
    </>
  )
}

/** Where somebody chooses how codes are to reach them. */
export const MFASelectionScreen = observer(({ navigation }: ScreenProps<'MFASelection'>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { currentAccount } = useAccounts()
  const { fetchMFAOptions, selectMFAChannel } = useMFA()
  const { giveUp, isBusy, notice, run, whileWanted } = useStep()
  const { cancel, isCancelling } = useCancelSignIn()
  // It is replaced only when a load succeeds, so a failed one leaves the earlier list in place.
  const [channels, setChannels] = useState<readonly HierarchyOfTrust[]>([])

  // Used on opening and again by the try-again button.
  const load = () => run(async () => setChannels(await fetchMFAOptions()))
  useOnOpen(load)

  const choose = (channel: HierarchyOfTrust) =>
    run(async () => {
      // The set-up screen opens after the server has accepted the channel. A rejection ends the
      // step here, and the user stays with the list.
      await whileWanted(selectMFAChannel(channel))
      // Whoever has left meanwhile isn't pulled into the set-up. Choosing SMS, for example, leads
      // to MFASetupSMS.
      if (navigation.isFocused()) navigation.navigate(OPTIONS[channel].route)
    })

  return (
    <SignInFrame
      footer={
        <View style={applyStyle('w-full max-w-lg')}>
          <View>{notice}</View>
          <Button type="text" onPress={cancel}>
            {t('screens.mfa-selection.cancel')}
          </Button>
        </View>
      }
      logo={currentAccount?.theme?.logo}
      name="MFASelection"
    >
      <View style={applyStyle('items-center gap-2 py-4')}>
        <H1 style={applyStyle('text-center')}>{t('screens.mfa-selection.title')}</H1>
        <Dialog style={applyStyle('text-center')}>{t('screens.mfa-selection.subtitle')}</Dialog>
      </View>
      {isBusy || isCancelling ? (
        <Busy text={t('screens.form.loading')} onGiveUp={giveUp} />
      ) : (
        <ChannelList channels={channels} onChoose={choose} onReload={load} />
      )}
    </SignInFrame>
  )
})
