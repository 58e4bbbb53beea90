/*
 * Draws the dialog that tells a user what was carried over from one of two former apps and offers
 * a help page for it. A single comparison of `migratedFrom` picks name, help text and link
 * together, and the extra list entry and the Apple Health paragraph follow from that choice.
 * Closing belongs to the caller: the modal and the outline button share `handleClose`, while the
 * help button opens its link without closing.
 */
import { View } from 'react-native'

import { Button, Dialog, H1, Icon, Modal, openURL } from '@/components'
import { useTranslation } from '@/i18n'
import { useHelpLinks } from '@/session'
import { useTheme } from '@/theme'

interface MigrationModalProps {
  isVisible: boolean
  /** The former app that the user came from. */
  migratedFrom: string | undefined
  handleClose: () => void
}

const TAKEN_OVER = [
  'screens.home.migration-sign-in-details',
  'screens.home.migration-event-forms',
  'screens.home.migration-settings-and-config',
] as const

/** Says what a former app has handed over. */
export const MigrationModal = ({ isVisible, migratedFrom = 'athlete', handleClose }: MigrationModalProps) => {
  const { applyStyle, getColor } = useTheme()
  const { t } = useTranslation()
  const { athleteHelpUrl, kioskHelpUrl } = useHelpLinks()
  // Any string but 'athlete' gets the Kiosk texts; only `undefined` becomes 'athlete', through the
  // parameter's default. The `as const` keeps each help key a literal type, which `t` needs.
  const app =
    migratedFrom === 'athlete'
      ? ({ name: 'Athlete', help: 'screens.home.athlete-help', url: athleteHelpUrl } as const)
      : ({ name: 'Kiosk', help: 'screens.home.kiosk-help', url: kioskHelpUrl } as const)
  const isAthlete = app.name === 'Athlete'
  const alsoTakenOver = isAthlete ? 'screens.home.migration-apple-health' : 'screens.home.migration-group-selection'
  const title = t('screens.home.migration-complete')

  return (
    <Modal aria-label={title} handleClose={handleClose} isVisible={isVisible}>
      <Icon color={getColor('text-success-500')} name="check-circle" size={40} />
      <H1>{title}</H1>
      <Dialog>{t('screens.home.migration-success', { appName: app.name })}</Dialog>
      <View>
        {([...TAKEN_OVER, alsoTakenOver] as const).map((key) => (
          <Dialog key={key}>{`• ${t(key)}`}</Dialog>
        ))}
      </View>
      {isAthlete && <Dialog>{t('screens.home.migration-apple-health-description')}</Dialog>}
      <View style={applyStyle('flex-row gap-2 mt-4')}>
        <Button style={applyStyle('flex-1')} type="outline" onPress={handleClose}>
          {t('screens.home.close')}
        </Button>
        <Button style={applyStyle('flex-1')} onPress={() => void openURL(app.url)}>
          {t(app.help)}
        </Button>
      </View>
    </Modal>
  )
}
