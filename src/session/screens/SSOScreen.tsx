import { useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { SafeAreaView } from 'react-native-safe-area-context'

import { kelvoraAPI, logFailure } from '@/api'
import { BusyPage, Button, Dialog, ScreenContainer } from '@/components'
import { AppConfig, IS_DEV_MODE } from '@/config'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { device } from '@/platform/device'
import { PageWebView, type WebViewHandle } from '@/platform/web-view'
import { useTheme } from '@/theme'

import { useSSO } from './sso/useSSO'

/** The identity service shows a film, which iPhones would open over the whole screen. */
const PLAY_INLINE = `document.querySelector('video')?.setAttribute('playsinline', '')`
const TELL_COOKIES = 'window.ReactNativeWebView.postMessage(document.cookie)'

/** The pages of the site's identity provider. They end at a page of the site, which tells that the session is open. */
export const SSOScreen = (props: ScreenProps<'SSO'>) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const { completeSignIn, failure, isBusy, isReady, leave, notice } = useSSO(props)
  const page = useRef<WebViewHandle>(null)
  const isOver = useRef(false)
  const [site] = useState(() => kelvoraAPI.kelvoraAPIUrl.toLowerCase())
  const [lastPage] = useState(() => `/${kelvoraAPI.site}/zuvsso.html`)

  const finish = () => {
    if (isOver.current) return
    isOver.current = true
    void completeSignIn()
  }

  const isLastPage = (address: string) => {
    // A provider may carry the last page's address along in the query of its own. The site may have several hosts, and its
    // server may write the session behind the page's name.
    const [place = ''] = address.toLowerCase().split(/[?#]/)
    return place.includes(lastPage)
  }

  const onNavigation = (address: string) => {
    if (isOver.current || !isLastPage(address)) return
    // iOS hands cookies over to the app some time after the page has them. It also names a page before that is there, and
    // the one before it answers: so the last page is asked at each of its events.
    if (device.platform === 'ios') page.current?.run(TELL_COOKIES)
    else finish()
  }

  const onMessage = (text: string, sender: string) => {
    const session = text.split('; ').find((cookie) => cookie.startsWith('activeSession='))
    if (isLastPage(sender) && session && session !== 'activeSession=') finish()
  }

  const onLoad = (address: string) => {
    onNavigation(address)
    if (AppConfig.IDENTITY_SERVICE_HOSTS.some((host) => address.toLowerCase().includes(host))) {
      page.current?.run(PLAY_INLINE)
    }
  }

  return (
    <>
      <ScreenContainer screenName={t('screens.sso.title')} showBackButton onPressBack={leave}>
        <SafeAreaView edges={['left', 'right', 'bottom']} style={applyStyle('flex-1')}>
          {isReady && (
            <PageWebView
              address={props.route.params.ssoURL || `${site}/SAMLsso/loginbysso?appType=zuvapp`}
              isInspectable={IS_DEV_MODE}
              keepsCache
              ref={page}
              renderLoading={() => <BusyPage text={t('screens.sso.loading')} onGiveUp={leave} />}
              shouldOpen={(address) => /^(https|about):/i.test(address)}
              testID="sso-page"
              userAgentAddition={AppConfig.USER_AGENT_ADDITION}
              onError={(message) => logFailure('SSO failed', message)}
              onLoad={onLoad}
              onMessage={onMessage}
              onNavigation={onNavigation}
            />
          )}
          {failure && (
            <View style={[StyleSheet.absoluteFill, applyStyle('justify-center gap-4 p-4 bg-accent-900')]}>
              <Dialog role="alert" style={applyStyle('text-center')}>
                {failure.text}
              </Dialog>
              <Button onPress={failure.tryAgain}>{t('errors.try-again')}</Button>
            </View>
          )}
          {(isBusy || !isReady) && <BusyPage text={t('screens.sso.loading')} onGiveUp={leave} />}
        </SafeAreaView>
      </ScreenContainer>
      {notice}
    </>
  )
}
