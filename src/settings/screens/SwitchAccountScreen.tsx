/*
 * Shows the account in use, the other accounts saved on the device, and a link for signing in with
 * a new one. Each way out calls leaveAccount with its own option: sign-out forgets the PIN, the
 * link asks for a new account, and a saved account brings a callback that makes the switch.
 * Removing a saved account takes a separate path, from a swipe on its row through a confirmation
 * to forgetAccount.
 */
import { observer } from 'mobx-react-lite'
import { Image, ScrollView, View } from 'react-native'

import { track } from '@/analytics'
import { imageSource, kelvoraAPI } from '@/api'
import { Body, Button, Column, Divider, H3, H4, ScreenContainer, Subtitle, SwipeableRow, TextLink } from '@/components'
import { useTranslation } from '@/i18n'
import { hasWaitingEntries } from '@/offline'
import { dialogs } from '@/platform/dialogs'
import { isKioskAccount, useAccounts, useAuth, useUser } from '@/session'
import type { SavedAccount } from '@/storage'
import { styled, useTheme } from '@/theme'

import { useLeaveAccount } from './useLeaveAccount'

/**
 * Shared by the current account and the saved ones, so their names line up.
 */
const Row = styled(View, 'flex-row items-center gap-3 px-4 py-3 bg-accent-900')

/** Who is signed in, and who else can do so with one press. Every way on leaves the account first. */
export const SwitchAccountScreen = observer(() => {
  const accounts = useAccounts()
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const { leaveAccount, notice } = useLeaveAccount()
  // The active account has its own section above. If it is the only one saved, this list is empty
  // and a text takes its place.
  const others = accounts.accounts.filter(({ active }) => !active)

  const switchTo = (account: SavedAccount) =>
    leaveAccount({
      // Handed over instead of being run here, so that leaveAccount decides when the switch
      // happens. Calling switchAccount directly from the press would skip leaving the present
      // account.
      choose: () => {
        accounts.switchAccount(account.id)
        // Comes after the switch, so a switch that throws isn't counted.
        track('Switch Account', { account: account.id })
      },
    })

  return (
    <>
      <ScreenContainer screenName={t('screens.switch-account.title')} showBackButton>
        <ScrollView>
          <Column>
            <Heading text={t('screens.switch-account.current-sign-in')} />
            <CurrentAccount onSignOut={() => leaveAccount({ forgetsPin: true })} />
          </Column>
          <Column>
            <Heading text={t('screens.switch-account.available-accounts')} />
            {others.length === 0 && (
              <Subtitle style={applyStyle('p-4')}>{t('screens.switch-account.no-other-accounts')}</Subtitle>
            )}
            {others.map((account) => (
              <Account key={account.id} account={account} onSignIn={() => switchTo(account)} />
            ))}
          </Column>
          <Column style={applyStyle('items-center gap-2 py-6')}>
            <Body>{t('screens.switch-account.not-found')}</Body>
            <Body>
              <TextLink onPress={() => leaveAccount({ isNewAccount: true })}>
                {t('screens.switch-account.new-account')}
              </TextLink>
            </Body>
          </Column>
        </ScrollView>
      </ScreenContainer>
      {notice}
    </>
  )
})

/**
 * The role lets screen readers announce the text as a heading.
 */
const Heading = ({ text }: { text: string }) => {
  const { applyStyle } = useTheme()
  return (
    <>
      <H3 role="heading" style={applyStyle('px-4 pt-6 pb-3')}>
        {text}
      </H3>
      <Divider />
    </>
  )
}

/**
 * Takes the room left in the row, which pushes the logo or the button beside it to the edge.
 */
const Names = ({ username, applicationName }: Pick<SavedAccount, 'username' | 'applicationName'>) => {
  const { applyStyle } = useTheme()
  return (
    <View style={applyStyle('flex-1')}>
      <H4>{username}</H4>
      <Subtitle>{applicationName}</Subtitle>
    </View>
  )
}

const CurrentAccount = observer(({ onSignOut }: { onSignOut: () => void }) => {
  const { currentAccount } = useAccounts()
  const { user } = useUser()
  const { t } = useTranslation()
  const { applyStyle, theme } = useTheme()
  // A user can be signed in without a current saved account. The names then come from the session
  // and the API's site, and the theme in use stands in for the saved one. The rest pattern leaves
  // the theme in `account` in both cases.
  const { username, applicationName, ...account } = currentAccount ?? {
    username: user?.username ?? '',
    applicationName: kelvoraAPI.site,
    theme,
  }
  // Theme and logo are both optional; without a logo the names fill the row.
  const logo = account.theme?.logo
  return (
    <View style={applyStyle('pb-4')}>
      <Row>
        <Names applicationName={applicationName} username={username} />
        {logo ? (
          <Image aria-hidden resizeMode="contain" source={imageSource(logo)} style={applyStyle('w-24 h-12')} />
        ) : null}
      </Row>
      <Button style={applyStyle('mx-4 w-auto')} type="accent" onPress={onSignOut}>
        {t('screens.switch-account.sign-out')}
      </Button>
    </View>
  )
})

/**
 * Signing in takes one press on the button, while removal is behind a swipe and, for accounts that
 * may be removed, a second confirmation.
 */
const Account = ({ account, onSignIn }: { account: SavedAccount; onSignIn: () => void }) => {
  const { forgetAccount } = useAuth()
  const { t } = useTranslation()
  const { applyStyle } = useTheme()

  // Kiosk use and waiting entries are both looked up at the moment of the press, so the answer
  // fits the state of that moment and not of the last render.
  const askToRemove = () => {
    // Otherwise a sign-in of their own would give the team the device.
    if (isKioskAccount(account.id)) {
      dialogs.alert(
        t('screens.switch-account.remove'),
        t('screens.switch-account.is-kiosk', { name: account.username }),
      )
      return
    }
    // The parts are joined by a blank line. An account without waiting entries gets one paragraph;
    // one with entries gets a second that names the user, because the warning concerns that
    // account's unsent work.
    dialogs.alert(
      t('screens.switch-account.remove-title'),
      [
        t('screens.switch-account.remove-message'),
        ...(hasWaitingEntries(account.id)
          ? [t('screens.switch-account.unsent-message', { name: account.username })]
          : []),
      ].join('\n\n'),
      [
        { style: 'cancel', text: t('screens.switch-account.cancel') },
        {
          // The only place where the account is forgotten; cancelling or dismissing the dialog
          // leaves it saved.
          onPress: () => void forgetAccount(account.id),
          style: 'destructive',
          text: t('screens.switch-account.remove'),
        },
      ],
      { cancellable: true },
    )
  }

  return (
    <>
      <SwipeableRow
        rightAction={<Body style={applyStyle('text-grayscale-900')}>{t('screens.switch-account.remove')}</Body>}
        rightActionOnPress={askToRemove}
        rightActionStyle={applyStyle('items-center justify-center px-4 bg-danger-400')}
      >
        <Row>
          <Names applicationName={account.applicationName} username={account.username} />
          <Button
            aria-label={`${t('screens.switch-account.sign-in')}: ${account.username}`}
            style={applyStyle('w-auto')}
            type="pill"
            variant="pill"
            onPress={onSignIn}
          >
            {t('screens.switch-account.sign-in')}
          </Button>
        </Row>
      </SwipeableRow>
      <Divider />
    </>
  )
}
