/*
 * Lists the app's preferences: a way to the widgets of the home page, the switches that the user's
 * role allows, and a way to the system's settings. The switch table decides order and audience,
 * and its rows travel as list items into PreferenceSwitch. That component reads and writes the
 * shared settings itself, so the screen keeps no state and has nothing to save.
 */
import { observer } from 'mobx-react-lite'

import { AnimatedSectionList, H3, ScreenContainer, Subtitle } from '@/components'
import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import type { ScreenProps } from '@/navigation'
import { links } from '@/platform/links'
import { useUser } from '@/session'
import { useSettings } from '@/settings'
import type { AppSettings } from '@/storage'
import { useTheme } from '@/theme'
import { SettingsRow } from './SettingsRow'

/** In their order; null for what has no switch here. */
const SWITCHES = {
  calendarSortChronological: { name: 'events-chronologically', isForCoaches: false },
  displayListsAsGrid: { name: 'display-lists-as-grid', isForCoaches: true },
  athleteSelectionFirst: { name: 'athlete-selection-first', isForCoaches: true },
  appFeedbackOptIn: null,
  bluetoothEnabled: null,
} as const satisfies Record<keyof AppSettings, object | null>

/**
 * The props are also the shape of a list item, so an item can be spread into the switch as it is.
 */
interface PreferenceSwitchProps {
  setting: keyof AppSettings
  /**
   * NonNullable drops the settings without a switch, since null has no name to look up.
   */
  name: NonNullable<(typeof SWITCHES)[keyof AppSettings]>['name']
}

/** A switch counts at once, on this device and for whoever signs in. */
const PreferenceSwitch = observer(({ name, setting }: PreferenceSwitchProps) => {
  const { t } = useTranslation()
  const { setSetting, settings } = useSettings()
  const { isKiosk } = useKioskMode()
  return (
    <SettingsRow
      description={t(`screens.app-preferences.${name}.description`)}
      // At a kiosk a form is chosen first.
      disabled={setting === 'athleteSelectionFirst' && isKiosk}
      rightElement="switch"
      rightElementValue={settings.app[setting]}
      title={t(`screens.app-preferences.${name}.title`)}
      onPress={(isOn) => setSetting(setting, isOn)}
    />
  )
})

export const AppPreferencesScreen = observer(({ navigation }: ScreenProps<'AppPreferences'>) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const isCoach = useUser().getRole() === 'coach'
  // Object.entries keeps the table's order, and null rows fall away. Somebody who isn't a coach
  // gets calendarSortChronological alone; a coach gets that, displayListsAsGrid and
  // athleteSelectionFirst.
  const switches = Object.entries(SWITCHES).flatMap(([setting, row]) =>
    row && (isCoach || !row.isForCoaches) ? [{ setting, name: row.name }] : [],
  )
  // A null item stands for a row that is no switch: it leads to EditWidgets in the first section
  // and to the system's settings in the second.
  const sections = [
    {
      data: [null, ...switches],
      // Items arrive as unknown. Object(item) returns the same object, typed so that it can be
      // spread as props.
      renderSection: (item: unknown) =>
        item ? (
          <PreferenceSwitch {...Object(item)} />
        ) : (
          <SettingsRow
            title={t('screens.app-preferences.customize-homepage')}
            onPress={() => navigation.push('EditWidgets')}
          />
        ),
    },
    {
      title: <H3 numberOfLines={1}>{t('screens.app-preferences.push-notifications.title')}</H3>,
      subtitle: (
        <Subtitle style={applyStyle('text-grayscale-300')}>
          {t('screens.app-preferences.push-notifications.description')}
        </Subtitle>
      ),
      data: [null],
      renderSection: () => (
        <SettingsRow title={t('screens.app-preferences.system-settings')} onPress={() => void links.openSettings()} />
      ),
    },
  ]
  return (
    <ScreenContainer contentStyle={applyStyle('pt-4')} screenName={t('screens.app-preferences.title')} showBackButton>
      <AnimatedSectionList disableReset sections={sections} />
    </ScreenContainer>
  )
})
