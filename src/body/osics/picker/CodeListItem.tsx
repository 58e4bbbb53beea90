/*
 * Draws one row of the picker's list. A row with something above it can be chosen, and has a
 * separate button if more lies below it. A row at the very top is a region or group: it can't be
 * chosen, and its chevron is mere decoration, since a press anywhere reports the row.
 */
import { View } from 'react-native'

import { Body, Icon, PressableRow, RadioMark, Touchable } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { diagnosisText } from '../diagnosisTree'
import type { CodeRow } from './codeRows'

interface CodeListItemProps {
  row: CodeRow
  /** How far below the level that is shown. */
  depth: number
  isSelected: boolean
  /**
   * Called for regions and groups as well; the parent then opens them instead of choosing.
   */
  onSelect: (row: CodeRow) => void
  onDescend: (row: CodeRow) => void
}

/** A diagnosis to choose, or a region or group to look into. */
export const CodeListItem = ({ row, depth, isSelected, onSelect, onDescend }: CodeListItemProps) => {
  const { applyStyle, getSize } = useTheme()
  const { t } = useTranslation()
  const { diagnosis, above } = row
  // Regions and groups have an empty trail above them.
  const isSelectable = above.length > 0
  const text = diagnosisText(diagnosis, t)
  const chevron = <Icon name="chevron-right" size={getSize('w-6')} />
  // Shared by the button, the plain chevron and the empty filler, so the codes line up in all
  // rows.
  const end = applyStyle('w-11 min-h-11 items-center justify-center')

  return (
    <PressableRow
      {...(isSelectable && { 'aria-checked': isSelected, role: 'radio' as const })}
      aside={
        isSelectable &&
        diagnosis.subValues && (
          <Touchable
            aria-label={t('form.osics.show-below', { diagnosis: text })}
            style={end}
            onPress={() => onDescend(row)}
          >
            {chevron}
          </Touchable>
        )
      }
      style={[applyStyle('min-h-11'), { paddingLeft: getSize('w-4') + depth * getSize('w-3') }]}
      onPress={() => onSelect(row)}
    >
      {isSelectable && <RadioMark selected={isSelected} />}
      <Body style={applyStyle('flex-1 py-2 mx-2')}>{text}</Body>
      <Body>{diagnosis.code}</Body>
      {!isSelectable && <View style={end}>{chevron}</View>}
      {isSelectable && !diagnosis.subValues && <View style={end} />}
    </PressableRow>
  )
}
