import { observer } from 'mobx-react-lite'
import { ScrollView, View } from 'react-native'

import { IUserService, logFailure } from '@/api'
import { HTMLRenderer, ScreenContainer } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useOffline } from '@/offline'
import { useTheme } from '@/theme'

import { getTranslatedErrorMessage } from '../errorTexts'
import { useAuth } from '../KelvoraAuthProvider'
import { BottomButton } from './parts/BottomButton'
import { useBusyStep } from './parts/useBusyStep'
import { useNotice } from './parts/useNotice'

/** One document: to be accepted during a sign-in, or to take the consent back. */
export const TermsViewScreen = observer(({ navigation, route }: ScreenProps<'TermsView'>) => {
  const { offlineLogin, showRevoke, terms, title, username } = route.params
  const id = Number(route.params.id)
  const auth = useAuth()
  const offline = useOffline()
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const { isBusy, run } = useBusyStep()
  const { notice, show } = useNotice(5000)
  const canAccept = offlineLogin === true || Boolean(username && id)

  const accept = async () => {
    if (!offlineLogin) await IUserService.acceptTermsDocument(username, id)
    navigation.navigate('TermsList', { acceptedTermId: id, ...(offlineLogin && { offlineLogin }) })
  }

  const revoke = async () => {
    if (offline.isOfflineMode) offline.toggleOfflineTerm(id, false)
    else await IUserService.rejectSelectedTermsDocumentsForCurrentUser([id])
    await auth.logout()
    navigation.navigate('Login')
  }

  const press = () =>
    run(async () => {
      try {
        await (showRevoke ? revoke() : accept())
      } catch (error) {
        logFailure('[TERMS]', error)
        show(getTranslatedErrorMessage(error))
      }
    })

  return (
    <ScreenContainer contentStyle={applyStyle('flex-grow items-center p-4')} screenName={title ?? ''} showBackButton>
      <ScrollView>
        <View style={applyStyle('w-full max-w-2xl')}>
          <HTMLRenderer source={terms ?? ''} />
        </View>
      </ScrollView>
      <BottomButton notice={notice} disabled={isBusy || !(showRevoke || canAccept)} onPress={press}>
        {t(showRevoke ? 'screens.terms-view.revoke' : 'screens.terms-view.accept')}
      </BottomButton>
    </ScreenContainer>
  )
})
