import { observer } from 'mobx-react-lite'

import { Button, EmptyList, OnlyOnline } from '@/components'
import { useTranslation } from '@/i18n'
import { useOffline } from '@/offline'
import { useTheme } from '@/theme'

interface NoFormsProps {
  search: string
  /** Says that there are no forms. */
  text: string
  /** Leads to where forms are downloaded. */
  onOpenDownloads: () => void
}

/** Says that there are no forms, or why they can't be had: only the server knows that there are none. */
export const NoForms = observer(({ search, text, onOpenDownloads }: NoFormsProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { isOnline, isOfflineMode } = useOffline()
  if (!isOfflineMode) return <EmptyList search={search} text={text} />
  return (
    <>
      <OnlyOnline title={t('screens.home.only-downloaded-forms-available')} />
      {!isOnline && (
        <Button style={applyStyle('self-center')} type="pill" variant="pill" onPress={onOpenDownloads}>
          {t('screens.offline-use-screen.title')}
        </Button>
      )}
    </>
  )
})
