import { ActionSheetIOS, Alert, Platform, ToastAndroid } from 'react-native'

import type { DialogButton, Dialogs } from './contract'

export * from './contract'

/** Android gives the last button the place where people look for the one that goes on. */
const inOrder = (buttons: readonly DialogButton[]) =>
  Platform.OS === 'android'
    ? buttons.toSorted((one, other) => Number(other.style === 'cancel') - Number(one.style === 'cancel'))
    : [...buttons]

export const dialogs: Dialogs = {
  alert(title, message, buttons, options = {}) {
    Alert.alert(title, message, buttons && inOrder(buttons), {
      cancelable: options.cancellable ?? false,
      ...(options.onDismiss && { onDismiss: options.onDismiss }),
    })
  },

  choose({ title, message, options, cancelText }) {
    if (Platform.OS === 'ios') {
      const texts = [cancelText, ...options.map(({ text }) => text)]
      ActionSheetIOS.showActionSheetWithOptions({ options: texts, cancelButtonIndex: 0 }, (index) =>
        options[index - 1]?.onPress?.(),
      )
    } else {
      // Android looks for the likeliest way on in the last place. A press beside the alert cancels.
      dialogs.alert(title, message, options.toReversed(), { cancellable: true })
    }
  },

  notice(text) {
    if (Platform.OS === 'android') ToastAndroid.showWithGravity(text, ToastAndroid.LONG, ToastAndroid.BOTTOM)
  },
}
