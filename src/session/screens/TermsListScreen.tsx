/*
 * Shows the terms documents that a sign-in asks for and sends the consent once they are accepted.
 * A single `TermsConsent`, made from the terms steps among the login actions, holds the documents,
 * the ticks and the failure, and the observer draws the screen anew as these change. A document
 * read in full is accepted on `TermsView`, whose id comes back as a route parameter and is taken
 * into the same state. Continuing sends the consent, strikes the terms steps off and returns to
 * `AuthLoading`, which looks for the next step.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useState } from 'react'
import { ScrollView, View } from 'react-native'

import { Body, Busy, Button, Column, Dialog, Divider, ScreenContainer, useWayOn } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useOffline } from '@/offline'
import { useTheme } from '@/theme'

import { useAccounts } from '../AccountsProvider'
import { getTranslatedErrorMessage } from '../errorTexts'
import { useAuth } from '../KelvoraAuthProvider'
import { useUser } from '../UserProvider'
import { BottomButton } from './parts/BottomButton'
import { useStep } from './parts/useStep'
import { TermsListItem } from './terms/TermsListItem'
import { MissingTerms, TermsConsent } from './terms/TermsConsent'

/** What the organisation wants accepted before it lets the user in. */
export const TermsListScreen = observer(({ navigation, route }: ScreenProps<'TermsList'>) => {
  const auth = useAuth()
  const accounts = useAccounts()
  const offline = useOffline()
  const { user } = useUser()
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const { isBusy, notice, run } = useStep(5000)
  const { acceptedTermId, offlineLogin } = route.params ?? {}
  // Made once for the life of the screen: the ticks live in it, and a later change of the login
  // actions does not replace it. The account's id is handed over only for a sign-in without the
  // server.
  const [consent] = useState(() => {
    const steps = (auth.loginActions ?? []).filter((step) => step.type === 'termsdocumentloginaction')
    return new TermsConsent(steps, offline, offlineLogin ? accounts.currentAccount?.id : undefined)
  })
  const { documents, failure, isComplete } = consent
  // A failure for which `useWayOn` has no way of its own gets a button that loads the documents
  // again.
  const wayOn = useWayOn()(failure) ?? { text: t('errors.try-again'), onPress: consent.load }
  const offlineParams = offlineLogin ? { offlineLogin } : undefined

  useEffect(() => void consent.load(), [consent])
  // The parameters are a dependency besides the id. Whoever accepts document 3, unticks it and
  // accepts it again on its own page brings back the same 3, and only the new parameters object
  // makes the effect run.
  useEffect(() => {
    if (acceptedTermId !== undefined) consent.take(acceptedTermId)
  }, [acceptedTermId, consent, route.params])

  const leave = async () => {
    if (auth.isAuthed) {
      // A link has opened the list for somebody who is at work.
      navigation.goBack()
      return
    }
    // Going back here gives up a sign-in that is not complete, so its session is closed before the
    // sign-in screen opens.
    await auth.logout()
    navigation.navigate(accounts.signInScreen)
  }

  const proceed = async () => {
    // The order matters. If sending fails, the steps stay and so does the screen. If they were
    // still there when `AuthLoading` opens, it would find the terms as the first step and push
    // this list again.
    await consent.send()
    auth.clearLoginActionOfType('termsdocumentloginaction')
    navigation.navigate('AuthLoading', offlineParams)
  }

  return (
    <ScreenContainer
      contentStyle={applyStyle('flex-grow items-center p-4')}
      screenName={t('screens.terms-list.title')}
      showBackButton
      onPressBack={leave}
    >
      <ScrollView>
        <Column>
          <Dialog>{t('screens.terms-list.your-organisation-requires-consent')}</Dialog>
          {failure ? (
            <View style={applyStyle('gap-4 py-8')}>
              <Dialog role="alert" style={applyStyle('text-danger-400')}>
                {failure instanceof MissingTerms ? t('errors.no-terms') : getTranslatedErrorMessage(failure)}
              </Dialog>
              <Button type="secondary" onPress={wayOn.onPress}>
                {wayOn.text}
              </Button>
            </View>
          ) : (
            !documents && <Busy text={t('screens.form.loading')} onGiveUp={leave} />
          )}
          {documents?.map(({ id, name, terms }) => (
            <View key={id}>
              <TermsListItem
                accepted={consent.isAccepted(id)}
                handleToggle={() => consent.toggle(id)}
                handleView={() =>
                  navigation.navigate('TermsView', {
                    id,
                    terms,
                    title: name,
                    username: consent.username ?? user?.username ?? '',
                    ...offlineParams,
                  })
                }
                title={name || t('screens.terms-list.title')}
                toggleDisabled={isBusy}
              />
              <Divider />
            </View>
          ))}
          <Body style={applyStyle('mt-6 font-bold')}>{t('screens.terms-list.withdraw-consent-title')}</Body>
          <Body style={applyStyle('mt-1')}>{t('screens.terms-list.withdraw-consent-content')}</Body>
        </Column>
      </ScrollView>
      <BottomButton notice={notice} disabled={!isComplete || isBusy} onPress={() => run(proceed)}>
        {t(isComplete ? 'screens.terms-list.continue' : 'screens.terms-list.accept-before-continue')}
      </BottomButton>
    </ScreenContainer>
  )
})
