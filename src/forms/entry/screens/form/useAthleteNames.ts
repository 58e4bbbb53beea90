import { distinctNames, useGroups } from '@/groups'
import { useTranslation } from '@/i18n'

import { useFormRenderer } from './FormRendererProvider'

/** Gives the name of a group entry's athlete, by their place in the entry. */
export function useAthleteNames() {
  const { t } = useTranslation()
  const { viewModel } = useFormRenderer()
  const groups = useGroups()
  const userIds = viewModel?.params.userIds ?? []
  // The form asked for its own athletes: those of another group than the current one, too.
  const personAt = (athlete: number) =>
    viewModel?.multipleUsersDetails[athlete] ?? groups.getAthleteById(userIds[athlete] ?? -1)
  return (athlete: number) =>
    distinctNames(userIds.map((_, place) => personAt(place)))[athlete] || `${t('screens.form.athlete')} ${athlete + 1}`
}
