/*
 * Draws one form as a list row, in one variant for forms on the device and one for those to
 * download. Both take icon, title and navigation from a shared hook and add their own button on
 * the right, which removes or downloads the form through the offline forms store. Since both read
 * the store as observers, the button changes as soon as loading starts or ends.
 */
import { observer } from 'mobx-react-lite'

import { BusySpinner, FORM_CATEGORY_ICONS, ListItem } from '@/components'
import type { FormSummary } from '@/forms/engine'
import { useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { useTheme } from '@/theme'

import { useOffline, useOfflineForms } from '../../OfflineProvider'
import { useCanDownload } from './useOfferedForms'

/**
 * The part that both rows share, spread into `ListItem` before their own properties, so that those
 * win.
 */
function useRow({ displayName, categoryIcon, id }: FormSummary) {
  const { applyStyle, getColor } = useTheme()
  const navigation = useAppNavigation()
  const { isOfflineMode } = useOffline()
  return {
    iconColor: getColor('bg-accent-200'),
    iconName: FORM_CATEGORY_ICONS[categoryIcon ?? ''] ?? 'format-list-bulleted',
    style: applyStyle('mx-4 mb-2'),
    title: displayName,
    // In offline mode the form opens for an offline entry, whichever of the two rows was pressed.
    onPress: () => navigation.navigate('FormView', { formId: id, isOfflineEntry: isOfflineMode }),
  } as const
}

/** A form on the device, with the names of the databases that it has brought along. */
export const DownloadedForm = observer(({ form }: { form: FormSummary }) => {
  const row = useRow(form)
  const { getColor } = useTheme()
  const { t } = useTranslation()
  const offlineForms = useOfflineForms()
  const databases = offlineForms.getDatabasesByFormId(form.id)
  // Asked without an id, so a load of another form blocks this row too.
  const isBusy = offlineForms.isOfflineFormLoading()
  // Each name in quotes, parted by commas: two databases read as 'Foods', 'Drills'.
  const databasesIds = databases.map(({ name }) => `'${name}'`).join(', ')
  return (
    <ListItem
      {...row}
      description={
        databases.length > 0
          ? t('screens.offline-use-screen.downloaded-events-databases', { count: databases.length, databasesIds })
          : undefined
      }
      disabled={isBusy}
      rightElementColor={getColor(isBusy ? 'bg-accent-200' : 'bg-brand-500')}
      rightElementOnPress={() => offlineForms.removeOfflineFormData(form.id)}
      rightElementValue="delete"
    />
  )
})

export const AvailableForm = observer(({ form }: { form: FormSummary }) => {
  const row = useRow(form)
  const { getColor } = useTheme()
  const { t } = useTranslation()
  const offlineForms = useOfflineForms()
  // Also false while a form is loading, so the other rows can't start a second download meanwhile.
  const canDownload = useCanDownload()
  // Asked with the id: only the row of the form being loaded swaps its download icon for the
  // spinner.
  const isLoading = offlineForms.isOfflineFormLoading(form.id)
  return (
    <ListItem
      {...row}
      description={
        offlineForms.hasDownloadFailed(form.id) ? t('screens.offline-use-screen.download-failed') : undefined
      }
      disabled={!canDownload}
      rightElementColor={getColor(canDownload ? 'bg-brand-500' : 'bg-accent-200')}
      rightElementOnPress={() => void offlineForms.saveOfflineFormData(form.id)}
      {...(isLoading
        ? { rightElement: 'custom', rightElementValue: <BusySpinner /> }
        : { rightElementValue: 'download' })}
    />
  )
})
