import type { Translate } from '@/i18n'

/** A section's only table has no number. */
export const tableTitle = (t: Translate, tableCount: number | undefined) =>
  t('components.table.title', { tableCount: tableCount ?? '' }).trim()
