/*
 * Lets the user pick several codes for a form field whose whole value is one text. The text is
 * parsed into entries, drawn as badges; a pick in the dropdown or a press on a badge builds a new
 * text for `onChange`, and the change shows once that text comes back as `value`. The codes on
 * offer load separately, so stored ones are shown even when loading fails.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useMemo, useState } from 'react'
import { View } from 'react-native'

import { Badge, Button, Dropdown, firstPress, useAnnouncement, useListFocus } from '@/components'
import { asText, type FieldInputProps } from '@/forms/entry'
import { useTranslation } from '@/i18n'
import { useOffline, useOfflineForms } from '@/offline'
import { useTheme } from '@/theme'

import { addRow, codeText, parseOSIICSValue, removeSelectedOption, rowOf } from './codeValue'
import { CodeList } from './CodeList'

/** Codes of injuries and illnesses from the server's own list. */
export const OSIICSDatabase = observer(({ field, value, onChange, label, readOnly, hasError }: FieldInputProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const [offline, forms] = [useOffline(), useOfflineForms()]
  // Made once, with what the hooks gave at the first drawing; later drawings keep the same list.
  const [list] = useState(() => new CodeList(offline, forms))
  useEffect(() => list.open(), [list])
  const { codes, hasFailed } = list
  const failure = hasFailed ? t('components.osiics-database.couldnt-fetch-codes') : undefined
  useAnnouncement(failure)
  const text = asText(value)
  // Entries stay the same objects while the text is the same. `removeSelectedOption` compares
  // objects, so of a code stored twice just the pressed one goes.
  const chosen = useMemo(() => parseOSIICSValue(text), [text])
  // The value must match the stored order, while the label puts the code first: Knee, K1 and
  // Sprain give `Knee|K1|Sprain` and `K1 - Knee - Sprain`.
  const options = useMemo(
    () =>
      codes.map((entry) => ({
        value: rowOf(entry),
        label: [entry.code, entry.bodyPart, entry.diagnosis].join(' - '),
      })),
    [codes],
  )

  const rows = chosen.map(({ stored }) => stored)
  const { whole, list: badges, keepFocus } = useListFocus()
  const remove = (entry: (typeof chosen)[number]) => {
    onChange(removeSelectedOption(chosen, entry))
    // `chosen` is still the list from before the removal, so this is the number left: 2 of 3.
    keepFocus(chosen.length - 1)
  }
  return (
    <View ref={whole} collapsable={false} style={applyStyle('gap-2')}>
      <Dropdown
        multiple
        showFilter
        aria-label={label}
        hasError={hasError}
        name={field.name}
        options={options}
        placeholder={failure}
        readOnly={readOnly}
        // The button couldn't name others.
        value={rows.filter((row) => options.some((option) => option.value === row))}
        onChange={(row) => !rows.includes(row) && onChange(addRow(chosen, row))}
      />
      {failure && !readOnly && !offline.isOfflineMode && (
        <Button type="outline" onPress={() => void list.load()}>
          {t('errors.try-again')}
        </Button>
      )}
      <View ref={badges} collapsable={false} style={applyStyle('flex-row flex-wrap gap-2')}>
        {chosen.map((entry, index) => (
          <Badge
            // oxlint-disable-next-line react/no-array-index-key -- other clients may have stored a code twice
            key={`${entry.stored} ${index}`}
            aria-label={readOnly ? undefined : t('form.body-area.remove', { area: codeText(entry) })}
            hasError={hasError}
            rightIcon={readOnly ? undefined : 'close'}
            style={applyStyle('min-h-8')}
            testID="body-diagram--entry"
            onPress={readOnly ? undefined : firstPress(() => remove(entry))}
          >
            {codeText(entry)}
          </Badge>
        ))}
      </View>
    </View>
  )
})
