import { observer } from 'mobx-react-lite'
import { View } from 'react-native'

import { track } from '@/analytics'
import { logFailure } from '@/api'
import { Body, TextLink } from '@/components'
import { useTranslation } from '@/i18n'
import { links } from '@/platform/links'
import { styled } from '@/theme'

import { useHelpLinks } from '../../useHelpLinks'

const Row = styled(View, 'flex-row justify-center items-center gap-3 pt-8')

export const openPage = (address: string) => links.open(address).catch((error: unknown) => logFailure('[LINKS]', error))

const openHelp = (address: string, event: string) => {
  track(event)
  void openPage(address)
}

/** Where people get help before they are signed in. */
export const HelpFooter = observer(() => {
  const { t } = useTranslation()
  const { loginHelpUrl, privacyPolicy } = useHelpLinks()

  return (
    <Row>
      <Body>
        <TextLink onPress={() => openHelp(loginHelpUrl, 'Help URL Clicked')}>{t('screens.login.help')}</TextLink>
      </Body>
      <Body aria-hidden>•</Body>
      <Body>
        <TextLink onPress={() => openHelp(privacyPolicy, 'Privacy Policy Clicked')}>
          {t('screens.login.privacy-policy')}
        </TextLink>
      </Body>
    </Row>
  )
})
