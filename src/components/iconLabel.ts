import { type TranslationKey, useTranslation } from '@/i18n'

import type { IconName } from './Icon'

/** None of the few texts that stay English. */
const KEYS: Partial<Record<IconName, TranslationKey>> = {
  'alert-circle-outline': 'errors.title',
  'arrow-down': 'components.table.next-row',
  close: 'screens.home.close',
  'close-circle': 'components.form.file-upload-field.clear',
  'content-copy': 'screens.mfa-backup-codes.copy-codes',
  delete: 'screens.profile.remove',
  download: 'screens.offline-use-screen.download',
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
