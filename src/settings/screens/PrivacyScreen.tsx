/*
 * Shows a link to the privacy policy and the terms that the user has accepted. useAcceptedTerms
 * supplies the documents, from the server or from the device's copy, and a failure that puts a
 * retry into the list's footer. Each document becomes a row that opens TermsView with showRevoke
 * set.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useState } from 'react'

import { IUserService, presentRecords, type TermsDocument } from '@/api'
import { AnimatedSectionList, FailedFetch, openURL, ScreenContainer, Subtitle } from '@/components'
import { useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'
import { useHelpLinks, useUser } from '@/session'
import { Fetched } from '@/state'
import { useTheme } from '@/theme'
import { SettingsRow } from './SettingsRow'

/** What the user has agreed to, each with the way to take the consent back. */
export const PrivacyScreen = observer(() => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const { isOfflineMode } = useOffline()
  const { privacyPolicy } = useHelpLinks()
  // The hook starts the first load itself; here load serves only the retry.
  const { documents, failure, load } = useAcceptedTerms()

  // Offline the policy's section has no items, as it needs a page from the web. The terms stay,
  // because the device may have kept them.
  const sections = [
    {
      data: isOfflineMode ? [] : [null],
      renderSection: () => (
        <SettingsRow
          rightElement="icon"
          rightElementValue="open-in-new"
          title={t('screens.privacy.view-privacy-policy')}
          onPress={() => void openURL(privacyPolicy)}
        />
      ),
    },
    {
      title: t('screens.privacy.terms-of-service'),
      subtitle: <Subtitle style={applyStyle('text-grayscale-300')}>{t('screens.privacy.terms-description')}</Subtitle>,
      data: documents,
      // Items arrive as unknown, and Object() makes the document spreadable as props.
      renderSection: (document: unknown) => <AcceptedDocument {...Object(document)} />,
    },
  ]
  return (
    <ScreenContainer contentStyle={applyStyle('pt-4')} screenName={t('screens.privacy.title')} showBackButton>
      <AnimatedSectionList
        ListFooterComponent={failure ? <FailedFetch failure={failure} onTryAgain={load} /> : undefined}
        disableReset
        sections={sections}
      />
    </ScreenContainer>
  )
})

const AcceptedDocument = ({ id, name, terms }: TermsDocument) => {
  const navigation = useAppNavigation()
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const { user } = useUser()
  const link = <Subtitle style={applyStyle('text-info-400 underline')}>{t('screens.terms-list.view-terms')}</Subtitle>
  // The document's name goes on as title, and without a user the username is an empty text instead
  // of undefined.
  const document = { id, terms, title: name, username: user?.username ?? '' }
  return (
    <SettingsRow
      description={link}
      title={name}
      onPress={() => navigation.navigate('TermsView', { ...document, showRevoke: true })}
    />
  )
}

/** As the server knows them; without a connection, as the device has kept them. */
function useAcceptedTerms() {
  const offline = useOffline()
  // Read once, in the state's initialiser, so a connection that comes or goes while the screen is
  // open doesn't change this copy.
  const [kept] = useState(() => (offline.isOfflineMode ? offline.getOfflineTerms() : []))
  // Created in an initialiser too, so that one Fetched keeps its value and failure for as long as
  // the screen is mounted.
  const [accepted] = useState(() => new Fetched<readonly TermsDocument[]>('[TERMS]'))

  const load = () => accepted.fetch(async () => presentRecords(await IUserService.getAcceptedTermsDocsForCurrentUser()))
  // Offline the left side is already true and nothing is requested.
  const open = useEffectEvent(() => offline.isOfflineMode || void load())
  useEffect(() => void open(), [])
  // A fetched value wins as soon as it is there, even an empty list. Until then the kept terms are
  // shown, which online are an empty array.
  return { documents: accepted.value ?? kept, failure: accepted.failure, load }
}
