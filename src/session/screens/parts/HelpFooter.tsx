import { observer } from 'mobx-react-lite'
import { View } from 'react-native'

import { track } from '@/analytics'
import { Body, TextLink } from '@/components'
import { useTranslation } from '@/i18n'
import { styled } from '@/theme'

import { useHelpLinks } from '../../useHelpLinks'
import { openPage } from './openPage'

const Row = styled(View, 'flex-row justify-center items-center gap-3 pt-8')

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
