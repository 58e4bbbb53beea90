/*
 * Draws a button that looks up the dashboard a field points to and then pushes its screen. A field
 * without a dashboard id draws nothing, and offline work gets a warning in place of the button.
 * The lookup waits for the press, and its outcome is acted on only while this screen still has the
 * focus.
 */
import { observer } from 'mobx-react-lite'
import { useState } from 'react'

import { IDashboardBuilderService, logFailure } from '@/api'
import { Alert, Button } from '@/components'
import { type FieldInputProps, useFailureNotice, useFormRenderer } from '@/forms/entry'
import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import { pushRoute, useAppNavigation } from '@/navigation'
import { useOffline } from '@/offline'
import { splitDashboardName } from '@/reports'

/** A field that leads to a dashboard. */
export const EmbeddedDashboard = observer(({ field, readOnly }: FieldInputProps) => {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const { isOfflineMode } = useOffline()
  const { viewModel } = useFormRenderer()
  const { secureNavigation } = useKioskMode()
  const tellFailure = useFailureNotice()
  const [isOpening, setOpening] = useState(false)
  const { dashboardBuilderId } = field
  // Stands below the hooks, since React needs the same hooks in the same order on each render.
  if (dashboardBuilderId === null) return null
  if (isOfflineMode || viewModel?.params.isOfflineEntry) {
    return <Alert title={t('components.embedded-dashboard.unavailable-offline')} type="warning" />
  }

  const open = async () => {
    setOpening(true)
    try {
      const dashboard = await IDashboardBuilderService.getDashboardForBuilder(dashboardBuilderId)
      // A missing dashboard and one without a numeric id end alike in the catch below.
      if (typeof dashboard?.id !== 'number') throw new Error('Unable to find dashboard')
      const { id } = dashboard
      const dashboardName = splitDashboardName(dashboard.name).name
      // Whoever has gone on meanwhile isn't called back.
      if (!navigation.isFocused()) return
      // Pushed, as another dashboard may have led to this form.
      secureNavigation(navigation, () =>
        pushRoute(navigation, 'DashboardView', { id, dashboardName, refreshOnLoad: true }),
      )
    } catch (error) {
      logFailure(`The dashboard of the field "${field.name}"`, error)
      // Logged in either case, but shown only to a user who is still here.
      if (navigation.isFocused()) tellFailure(error)
    } finally {
      // Runs after the early return too, so the button works again when the user comes back.
      setOpening(false)
    }
  }
  return (
    <Button disabled={readOnly || isOpening} type="secondary" onPress={() => void open()}>
      {t('components.embedded-dashboard.view')}
    </Button>
  )
})
