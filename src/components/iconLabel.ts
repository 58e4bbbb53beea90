import { type TranslationKey, useTranslation } from '@/i18n'

import type { IconName } from './Icon'

const KEYS: Partial<Record<IconName, TranslationKey>> = {
  'alert-circle-outline': 'errors.title',
  close: 'screens.home.close',
  'close-circle': 'components.table-tooltip.clear',
  'content-copy': 'components.table-tooltip.copy',
  delete: 'components.table-tooltip.delete',
  'drag-vertical': 'components.drag-handle',
  'eye-off-outline': 'components.table.show',
  'eye-outline': 'components.table.hide',
  magnify: 'screens.recent-activity.search',
  pencil: 'components.table.edit',
}

/** What a screen reader says for an icon button whose caller gave it no name. */
export const useIconLabel = () => {
  const { t } = useTranslation()
  return (icon: IconName) => {
    const key = KEYS[icon]
    return key ? t(key) : icon.replaceAll('-', ' ')
  }
}
