import { observer } from 'mobx-react-lite'

import { EmptyList, OnlyOnline } from '@/components'
import { useTranslation } from '@/i18n'
import { useOffline } from '@/offline'

/** Says that there are no forms, or that the server has still to be asked for them. */
export const NoForms = observer(({ search, text }: { search: string; text: string }) => {
  const { t } = useTranslation()
  const { isOnline, isOfflineMode } = useOffline()
  if (isOnline && isOfflineMode) return <OnlyOnline subtitle={t('errors.list-not-loaded')} title={text} />
  return <EmptyList search={search} text={text} />
})
