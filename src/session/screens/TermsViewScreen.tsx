/*
 * Shows the text of one terms document with a single button below it. Without `showRevoke` the
 * button only carries the document's id to the list, which sends the consent later. With it the
 * button withdraws the consent at the server, updates the device's record and ends the session.
 */
import { observer } from 'mobx-react-lite'
import { type ComponentRef, useCallback, useRef } from 'react'
import { ScrollView } from 'react-native'

import { IUserService } from '@/api'
import { Column, HTMLRenderer, ScreenContainer, useJump } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useOffline } from '@/offline'
import { useTheme } from '@/theme'

import { useAccounts } from '../AccountsProvider'
import { useAuth } from '../KelvoraAuthProvider'
import { BottomButton } from './parts/BottomButton'
import { useStep } from './parts/useStep'

/** One document: to be accepted during a sign-in, or to take the consent back. */
export const TermsViewScreen = observer(({ navigation, route }: ScreenProps<'TermsView'>) => {
  const { offlineLogin, showRevoke, terms, title, username } = route.params
  // An id that arrives as text becomes a number. A missing one becomes NaN, which counts as no id
  // below, just as 0 does.
  const id = Number(route.params.id)
  const accounts = useAccounts()
  const auth = useAuth()
  const offline = useOffline()
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const scroll = useRef<ComponentRef<typeof ScrollView>>(null)
  const { jumpTo, top } = useJump(useCallback((y) => scroll.current?.scrollTo({ y }), []))
  const { isBusy, notice, run, show } = useStep(5000)
  // Online, accepting needs both a user name and an id: id 3 with an empty name leaves the button
  // disabled. A sign-in without the server needs neither.
  const canAccept = offlineLogin === true || Boolean(username && id)

  const accept = async () => {
    navigation.navigate('TermsList', { acceptedTermId: id, ...(offlineLogin && { offlineLogin }) })
  }

  const revoke = async () => {
    // Only the server can withdraw a consent.
    if (!offline.isOnline) return show(t('errors.network'))
    // The server comes first: when it fails, the error ends the function here, so the device's
    // record is unchanged and the user stays signed in.
    await IUserService.rejectSelectedTermsDocumentsForCurrentUser([id])
    offline.toggleOfflineTerm(id, false)
    await auth.leave()
    return navigation.navigate(accounts.signInScreen)
  }

  return (
    <ScreenContainer contentStyle={applyStyle('flex-grow items-center p-4')} screenName={title ?? ''} showBackButton>
      <ScrollView ref={scroll}>
        <Column collapsable={false} ref={top}>
          <HTMLRenderer source={terms ?? ''} onJump={jumpTo} />
        </Column>
      </ScrollView>
      <BottomButton
        notice={notice}
        disabled={isBusy || !(showRevoke || canAccept)}
        onPress={() => run(showRevoke ? revoke : accept)}
      >
        {t(showRevoke ? 'screens.terms-view.revoke' : 'screens.terms-view.accept')}
      </BottomButton>
    </ScreenContainer>
  )
})
