import { observer } from 'mobx-react-lite'

import { Busy, FailedFetch, OnlyOnline } from '@/components'
import { useTranslation } from '@/i18n'
import { useOffline } from '@/offline'

import { useGroups } from '../GroupsProvider'

/** Stands where the current group or its people would, for as long as they aren't known, and says why that is. */
export const MissingGroup = observer(({ isRow = false }: { isRow?: boolean }) => {
  const { t } = useTranslation()
  const { isOfflineMode } = useOffline()
  const groups = useGroups()
  const failure = groups.currentGroupFailure
  const what = t('errors.group-not-loaded')
  if (isOfflineMode) return <OnlyOnline isRow={isRow} subtitle={what} />
  if (!failure) return <Busy text={t('screens.forget.loading')} />
  return <FailedFetch failure={failure} isRow={isRow} title={what} onTryAgain={() => void groups.fetchCurrentGroup()} />
})
