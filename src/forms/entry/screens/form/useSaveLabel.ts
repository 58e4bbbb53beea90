/*
 * Chooses the save button's text: the profile form has its own, a single save option gives its
 * title, and everything else gets a general label by whether the entry is new.
 */
import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'

import type { Saving } from '../../open/saving/Saving'
import { useFormRenderer } from './FormRendererProvider'

/** What the save button says, and the sheet that it opens. */
export function useSaveLabel({ options }: Saving) {
  const { t } = useTranslation()
  const { isProfileForm, viewModel } = useFormRenderer()
  const { isKiosk } = useKioskMode()
  if (isProfileForm) return t('screens.profile.save-changes')
  // An empty title falls through to the general label too.
  const ownLabel = isKiosk || options.length > 1 ? undefined : options[0]?.title
  return ownLabel || t(viewModel?.isNewEvent ? 'components.save-options.submit' : 'components.save-options.update')
}
