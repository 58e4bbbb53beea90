import { Alert } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

/** Stands in a sheet in place of what can't be changed without a connection. */
export const OfflineNotice = () => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  return (
    <Alert
      style={applyStyle('m-4')}
      subtitle={t('screens.create-report.cant-make-offline-changes')}
      title={t('screens.create-report.no-internet')}
      type="warning"
    />
  )
}
