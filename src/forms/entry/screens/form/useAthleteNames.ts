import { useGroups } from '@/groups'
import { useTranslation } from '@/i18n'

import { fullName } from '../../fullName'
import { useFormRenderer } from './FormRendererProvider'

/** Gives the name of a group entry's athlete, by their place in the entry. */
export function useAthleteNames() {
  const { t } = useTranslation()
  const { viewModel } = useFormRenderer()
  const groups = useGroups()
  return (athlete: number) => {
    const id = viewModel?.params.userIds?.[athlete] ?? -1
    // The form asked for its own athletes: those of another group than the current one, too.
    const person = viewModel?.multipleUsersDetails[athlete] ?? groups.getAthleteById(id)
    return fullName(person) || `${t('screens.form.athlete')} ${athlete + 1}`
  }
}
