/*
 * Shows one form's switch and, beside it, its expected entries as a button that asks the caller to
 * open the rule. Both come from the account's settings, and a press on the switch writes the new
 * choice back there.
 */
import { observer } from 'mobx-react-lite'

import { Button, Divider } from '@/components'
import type { FormSummary } from '@/forms/engine'
import { useTranslation } from '@/i18n'
import { useSettings } from '@/settings'

import { useKioskMode } from '../../KioskModeProvider'
import { KioskFormToggle } from './KioskFormToggle'

interface KioskFormProps {
  form: FormSummary
  onEditRule: (formId: number) => void
}

/** Whether a form is offered at the kiosk, and how often everybody is expected to fill it in. */
export const KioskForm = observer(({ form, onEditRule }: KioskFormProps) => {
  const { t } = useTranslation()
  const { isKiosk } = useKioskMode()
  const { setSetting, settings } = useSettings()
  const { kioskExpectedEntryRules, kioskFormIds = [] } = settings.account
  // The offered forms are saved as texts, whereas rules carry the form's id as a number, so the
  // two are compared differently.
  const id = String(form.id)
  const isOffered = kioskFormIds.includes(id)
  const rule = kioskExpectedEntryRules.find(({ formId }) => formId === form.id)
  // A rule of 3 for each week reads as 3, a slash and the translated word for week.
  const expectation = rule
    ? `${rule.quantity} / ${t(`screens.kiosk-mode.${rule.frequency}`)}`
    : t('screens.kiosk-mode.unlimited')

  // The rule can be opened only while the kiosk is on and offers the form. Switching a form off
  // leaves its rule alone, so that returns with the form. The press saves a new list instead of
  // changing the old one: 1 and 3 without 3 leaves 1, and a form switched on goes to the end.
  return (
    <>
      <KioskFormToggle
        enabled={isOffered}
        renderRightElement={
          isKiosk &&
          isOffered && (
            <Button
              aria-label={`${form.displayName}: ${expectation}`}
              rightIcon="chevron-down"
              type="pill"
              variant="pill"
              onPress={() => onEditRule(form.id)}
            >
              {expectation}
            </Button>
          )
        }
        title={form.displayName}
        onPressToggle={() =>
          setSetting('kioskFormIds', isOffered ? kioskFormIds.filter((known) => known !== id) : [...kioskFormIds, id])
        }
      />
      <Divider />
    </>
  )
})
