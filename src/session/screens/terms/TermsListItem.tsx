/*
 * Lays out one row whose text opens the document and whose checkbox reports a tap to the parent.
 * It keeps no state of its own, so the mark changes only when a new `accepted` comes in.
 */
import { View, type ViewProps } from 'react-native'

import { Body, CheckboxMark, H4, Touchable } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

interface TermsListItemProps extends ViewProps {
  title: string
  accepted: boolean
  handleView: () => void
  handleToggle: () => void
  /**
   * Holds back the checkbox alone: the title stays pressable, so the text can still be read when
   * the acceptance can't be changed.
   */
  toggleDisabled?: boolean
}

/** A document that can be read and accepted. */
export const TermsListItem = ({
  title,
  accepted,
  handleView,
  handleToggle,
  toggleDisabled = false,
  style,
  ...row
}: TermsListItemProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  return (
    <View style={[applyStyle('flex-row items-center py-4'), style]} {...row}>
      <Touchable role="link" style={applyStyle('flex-1 mr-4')} onPress={handleView}>
        <H4>{title}</H4>
        <Body style={applyStyle('mt-1 text-sm underline text-info-400')}>{t('screens.terms-list.view-terms')}</Body>
      </Touchable>
      <Touchable
        aria-checked={accepted}
        aria-label={title}
        disabled={toggleDisabled}
        hitSlop={applyStyle('inset-2')}
        role="checkbox"
        onPress={handleToggle}
      >
        <CheckboxMark checked={accepted} disabled={toggleDisabled} />
      </Touchable>
    </View>
  )
}
