import { observer } from 'mobx-react-lite'
import { View } from 'react-native'

import { AnimatedSectionList, Body, H3, Icon, type IconName, ListItem, ScreenContainer } from '@/components'
import type { FormSummary } from '@/forms/engine'
import { useTranslation } from '@/i18n'
import { useSettings } from '@/settings'
import { useTheme } from '@/theme'

import { useOfflineForms } from '../OfflineProvider'
import { AvailableForm, DownloadedForm } from './offlineUse/FormRow'
import { MissingForms } from './offlineUse/MissingForms'
import { StorageDisplay } from './offlineUse/StorageDisplay'
import { useCanDownload, useOfferedForms } from './offlineUse/useOfferedForms'
import { useStorageSizes } from './offlineUse/useStorageSizes'
import { UploadsRow } from './UploadsRow'

/** What the device keeps for working without a connection, and the way to the entries that wait for one. */
export const OfflineUseScreen = observer(() => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const offlineForms = useOfflineForms()
  const canDownload = useCanDownload()
  const { downloaded, available, areSomeMissing } = useOfferedForms()
  // At least one form must be on the device, or a user who has no forms at all would read that
  // everything is downloaded. With 4 downloaded, 0 available and none missing the footer shows;
  // with 0 and 0 it doesn't.
  const isAllDownloaded = !areSomeMissing && downloaded.length > 0 && available.length === 0

  // All three sections are present at all times, and an empty one has neither title nor button,
  // because spreading `false` adds no properties.
  const sections = [
    {
      data: downloaded,
      // Removing everything is held back while a form is loading.
      renderSection: (form: FormSummary) => <DownloadedForm form={form} />,
      ...(downloaded.length > 0 && {
        title: t('screens.offline-use-screen.downloaded-events-title'),
        renderIcon: (
          <HeaderButton
            isPossible={!offlineForms.isOfflineFormLoading()}
            label={t('screens.offline-use-screen.delete-all')}
            name="delete-forever"
            onPress={() => offlineForms.removeAllOfflineFormData()}
          />
        ),
      }),
    },
    {
      data: available,
      // The button passes on the very list that is shown, so read-only forms and those already on
      // the device are not asked for.
      renderSection: (form: FormSummary) => <AvailableForm form={form} />,
      ...(available.length > 0 && {
        title: t('screens.offline-use-screen.available-events-title'),
        renderIcon: (
          <HeaderButton
            isPossible={canDownload}
            label={t('screens.offline-use-screen.download-all')}
            name="download-multiple"
            onPress={() => void offlineForms.saveAllOfflineFormData(available)}
          />
        ),
      }),
    },
    {
      data: areSomeMissing ? [null] : [],
      // The single `null` is there to have one row drawn. This section may share its title with
      // the one above, since `available` is empty whenever some forms are missing, so the title
      // can't appear twice.
      renderSection: () => <MissingForms />,
      ...(areSomeMissing && { title: t('screens.offline-use-screen.available-events-title') }),
    },
  ]

  return (
    <ScreenContainer screenName={t('screens.offline-use-screen.title')} showBackButton>
      <AnimatedSectionList
        ListFooterComponent={
          isAllDownloaded ? (
            <Body style={applyStyle('p-4')}>{t('screens.offline-use-screen.available-events-empty')}</Body>
          ) : undefined
        }
        ListHeaderComponent={Overview}
        initialNumToRender={12}
        sections={sections}
      />
    </ScreenContainer>
  )
})

interface HeaderButtonProps {
  name: IconName
  label: string
  /**
   * If false, the icon is drawn in a muted colour and gets neither a press handler nor a label.
   */
  isPossible: boolean
  onPress: () => void
}

const HeaderButton = ({ name, label, isPossible, onPress }: HeaderButtonProps) => {
  const { applyStyle, getColor } = useTheme()
  return isPossible ? (
    <Icon
      accessibilityLabel={label}
      color={getColor('bg-brand-500')}
      name={name}
      style={applyStyle('mr-4')}
      onPress={onPress}
    />
  ) : (
    <Icon color={getColor('bg-accent-200')} name={name} style={applyStyle('mr-4')} />
  )
}

/**
 * Handed to the list as a component, not as a function written inside the screen. That keeps its
 * identity the same between renders; a new function each time would mount it anew, lose the
 * measured sizes and measure again.
 */
const Overview = observer(() => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // The setting says what is disabled, the switch what is allowed, so the value is turned round
  // both when read and when written: switching on stores `false`.
  const { settings, setSetting } = useSettings()
  // Null until the first measurement is done, which `StorageDisplay` shows as loading.
  const sizes = useStorageSizes()
  return (
    <View style={applyStyle('px-4 py-2 gap-2')}>
      <UploadsRow />
      <ListItem
        description={t('screens.offline-use-screen.mobile-data-desc')}
        rightElement="switch"
        rightElementValue={!settings.account.offlineMobileDataDisabled}
        title={t('screens.offline-use-screen.mobile-data')}
        onPress={(isOn) => setSetting('offlineMobileDataDisabled', !isOn)}
      />
      <H3 style={applyStyle('mt-4')}>{t('screens.offline-use-screen.events')}</H3>
      <Body style={applyStyle('mb-4')}>{t('screens.offline-use-screen.events-desc')}</Body>
      <StorageDisplay sizes={sizes} title={t('screens.offline-use-screen.downloads-title')} />
    </View>
  )
})
