import { useTranslation } from '@/i18n'

import { useAnnouncement } from './announce'

/** Says how many a search has found, for those who don't see its list. That there are none says the list itself. */
export function useFound(search: string, count: number) {
  const { t } = useTranslation()
  const isWanted = search.trim() !== '' && count > 0
  useAnnouncement(isWanted ? t('components.switch-group-sheet.found', { count }) : undefined)
}
