/*
 * Offers saving and resetting in a dropdown behind an icon. Both act on the `OpenForm` from the
 * context: saving starts at once, while a reset first has to be confirmed in a dialog. As an
 * observer, the menu follows `saving.isPossible` to enable or disable its save option.
 */
import { observer } from 'mobx-react-lite'
import { useWindowDimensions } from 'react-native'

import { Dropdown, Icon } from '@/components'
import { useTranslation } from '@/i18n'
import { dialogs } from '@/platform/dialogs'
import { useTheme } from '@/theme'

import { useFormRenderer } from './FormRendererProvider'

/** Saves or resets the entry of a group, whose grid has no room for buttons. */
export const GroupEntryMenu = observer(() => {
  const { applyStyle, getColor, getSize } = useTheme()
  const { t } = useTranslation()
  const openForm = useFormRenderer()
  const { width } = useWindowDimensions()
  // Serves as the list's width and to place it from the right: with a window of 400, a list of 224
  // and a margin of 16, `left` is 160.
  const listWidth = getSize('w-56')
  // The ready form is looked up when the button is pressed, and without one the reset does
  // nothing.
  const askForReset = () => {
    const formName = openForm.viewModel?.selectedForm.name ?? ''
    dialogs.alert(t('screens.form.clear-modal-title', { formName }), t('screens.form.clear-modal-body'), [
      { text: t('screens.form.cancel'), style: 'cancel' },
      { text: t('screens.form.group-reset-entry'), onPress: () => openForm.ready?.form.handleReset() },
    ])
  }
  return (
    <Dropdown
      aria-label={t('screens.form.group-menu')}
      customSelectButton={<Icon name="dots-vertical" testID="group-entry.dropdown" />}
      optionListStyles={{ left: width - listWidth - getSize('w-4'), width: listWidth }}
      options={[
        {
          value: 'save',
          label: t('screens.form.group-save-entry'),
          icon: 'floppy',
          disabled: !openForm.saving?.isPossible,
          onPress: () => void openForm.save(),
        },
        {
          value: 'reset',
          label: t('screens.form.group-reset-entry'),
          icon: 'refresh',
          iconColor: getColor('text-danger-400'),
          style: applyStyle('border-t border-grayscale-600'),
          onPress: askForReset,
        },
      ]}
    />
  )
})
