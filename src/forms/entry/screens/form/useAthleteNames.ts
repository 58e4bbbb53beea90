import { useGroups } from '@/groups'
import { useTranslation } from '@/i18n'

import { fullName } from '../../fullName'
import { useFormRenderer } from './FormRendererProvider'

/** Gives the name of a group entry's athlete, by their place in the entry. Of two who share a name, each has the username. */
export function useAthleteNames() {
  const { t } = useTranslation()
  const { viewModel } = useFormRenderer()
  const groups = useGroups()
  const userIds = viewModel?.params.userIds ?? []
  // The form asked for its own athletes: those of another group than the current one, too.
  const personAt = (athlete: number) =>
    viewModel?.multipleUsersDetails[athlete] ?? groups.getAthleteById(userIds[athlete] ?? -1)
  return (athlete: number) => {
    const person = personAt(athlete)
    const name = fullName(person)
    if (!name) return `${t('screens.form.athlete')} ${athlete + 1}`
    const isShared = userIds.some((_, other) => other !== athlete && fullName(personAt(other)) === name)
    return isShared ? `${name} (${person?.username})` : name
  }
}
