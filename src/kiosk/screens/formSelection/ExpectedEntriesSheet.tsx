/*
 * Edits the rule of one form in a bottom sheet: a number of entries and the day, week or month
 * they are expected in. The fields work on a draft that is read from the settings once, and
 * nothing reaches the kiosk store before a press on save. Saving a limit also tells the caller,
 * which may have to count entries again.
 */
import { type RefObject, useState } from 'react'
import { View } from 'react-native'

import { BottomSheet, type BottomSheetModal, Button, Dialog, Dropdown, FieldErrorText, TextArea } from '@/components'
import { useTranslation } from '@/i18n'
import { useSettings } from '@/settings'
import { useTheme } from '@/theme'

import { useKioskMode } from '../../KioskModeProvider'

interface RuleFieldsProps {
  formId: number
  /**
   * Called after a limit is saved, but not when a rule is removed, since without a rule there is
   * nothing to count.
   */
  onSaved: () => void
  onClose: () => void
}

/** Where a coach says how often everybody is expected to fill in a form. */
export const ExpectedEntriesSheet = ({
  sheet,
  formId,
  onSaved,
}: Pick<RuleFieldsProps, 'onSaved'> & { formId: number | undefined; sheet: RefObject<BottomSheetModal | null> }) => {
  const { t } = useTranslation()
  // The key gives each form fields of its own. Without it, the draft of one form would still stand
  // there when another is opened, and could be saved for that one.
  return (
    <BottomSheet
      bottomSheetRef={sheet}
      headerVariant="alternate"
      title={t('screens.kiosk-mode.expected-entries.settings.title')}
    >
      {formId !== undefined && (
        <RuleFields key={formId} formId={formId} onClose={() => sheet.current?.close()} onSaved={onSaved} />
      )}
    </BottomSheet>
  )
}

/**
 * 'unlimited' exists in this list alone. It stands for having no rule and is never saved as a
 * frequency.
 */
const FREQUENCIES = ['day', 'week', 'month', 'unlimited'] as const

const RuleFields = ({ formId, onClose, onSaved }: RuleFieldsProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const kiosk = useKioskMode()
  const { account } = useSettings().settings
  // The quantity stays a text while it is edited, so that the field can be empty for a moment. A
  // form without a rule starts as 'unlimited' with '0'.
  const [{ frequency, quantity }, setDraft] = useState(() => {
    const rule = account.kioskExpectedEntryRules.find((known) => known.formId === formId)
    return { frequency: rule?.frequency ?? ('unlimited' as const), quantity: String(rule?.quantity ?? 0) }
  })
  const [error, setError] = useState('')

  // With 'week' and '3' the rule is three entries a week. An empty field counts as 0 and letters
  // as NaN; neither is above 0, so both are refused.
  const save = () => {
    if (frequency === 'unlimited') {
      kiosk.removeExpectedEntriesRule({ formId })
    } else if (Number(quantity) > 0) {
      kiosk.setExpectedEntriesRule({ formId, frequency, quantity: Number(quantity) })
      onSaved()
    } else {
      setError(t('screens.kiosk-mode.expected-entries.error-invalid-quantity'))
      // Leaves the sheet open with the draft in it, for the coach to correct.
      return
    }
    onClose()
  }

  // A zero is cleared on focus, so that typing 3 doesn't give 03. Choosing 'unlimited' puts '0'
  // back and locks the field; going on to 'week' keeps that '0', which has to be raised before it
  // can be saved.
  return (
    <View style={applyStyle('gap-3 p-4')}>
      <Dialog>{t('screens.kiosk-mode.expected-entries.settings.description')}</Dialog>
      <FieldErrorText error={error} />
      <TextArea
        aria-label={t('screens.kiosk-mode.expected-entries.settings.title')}
        hasError={error !== ''}
        inputStyle={applyStyle('text-center')}
        keyboardType="decimal-pad"
        readOnly={frequency === 'unlimited'}
        testID="expected-quantity"
        value={quantity}
        onChangeText={(text) => setDraft({ frequency, quantity: text })}
        onFocus={() => Number(quantity) === 0 && setDraft({ frequency, quantity: '' })}
      />
      <Dropdown
        name="frequency"
        options={FREQUENCIES.map((value) => ({ value, label: t(`screens.kiosk-mode.${value}`) }))}
        value={frequency}
        onChange={(value) => setDraft({ frequency: value, quantity: value === 'unlimited' ? '0' : quantity })}
      />
      <Button onPress={save}>{t('screens.kiosk-mode.expected-entries.save')}</Button>
      <Button type="outline" onPress={onClose}>
        {t('screens.kiosk-mode.expected-entries.cancel')}
      </Button>
    </View>
  )
}
