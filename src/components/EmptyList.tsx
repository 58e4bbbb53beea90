import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { H4 } from './texts'

interface EmptyListProps {
  /** What the list was searched for. */
  search: string
  /** Says that there is nothing to search in. */
  text?: string | undefined
}

/** What a list without rows says. */
export const EmptyList = ({ search, text }: EmptyListProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const isSearched = search.trim() !== ''
  if (!isSearched && !text) return null
  return (
    <H4 role={isSearched ? 'status' : undefined} style={applyStyle('my-8 px-4 text-center')}>
      {isSearched ? t('screens.athlete-selection.no-results-found') : text}
    </H4>
  )
}
