import { View, type ViewProps } from 'react-native'

import { useTranslation } from '@/i18n'
import { styled } from '@/theme'

import { TypingContext } from '../BottomSheet/useKeyboardRoom'
import { InputNotesContext, NO_NOTES } from '../InputNotes'
import { ScreenWindow } from '../ScreenWindow'
import { Touchable } from '../Touchable'
import { optionKeys } from './optionKeys'

interface DropdownWindowProps extends ViewProps {
  onRequestClose: () => void
}

const Backdrop = styled(Touchable, 'absolute inset-0 bg-black/40')
// Comes before the backdrop, as a browser gives the focus to what comes first.
const Panel = styled(View, 'z-10 rounded-md border border-grayscale-600 bg-grayscale-800')
/**
 * What a dropdown opens, in the `dropdownWindowStyle` of `useLayoutDropdown`. The dimmed screen around it closes it when
 * pressed.
 */
export const DropdownWindow = ({ onRequestClose, 'aria-label': label, ...panel }: DropdownWindowProps) => {
  const { t } = useTranslation()
  return (
    <ScreenWindow aria-label={label} onRequestClose={onRequestClose} transparent>
      {/* The sheet behind it stays where the list was placed. */}
      <TypingContext value={null}>
        <InputNotesContext value={NO_NOTES}>
          <Panel {...optionKeys} {...panel} />
          <Backdrop activeOpacity={1} aria-label={t('screens.home.close')} focusable={false} onPress={onRequestClose} />
        </InputNotesContext>
      </TypingContext>
    </ScreenWindow>
  )
}
