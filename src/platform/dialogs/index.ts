import { Alert, Platform, ToastAndroid } from 'react-native'

import type { Dialogs } from './contract'

export * from './contract'

export const dialogs: Dialogs = {
  alert(title, message, buttons, options = {}) {
    Alert.alert(title, message, buttons && [...buttons], {
      cancelable: options.cancellable ?? false,
      ...(options.onDismiss && { onDismiss: options.onDismiss }),
    })
  },

  notice(text) {
    if (Platform.OS === 'android') ToastAndroid.showWithGravity(text, ToastAndroid.LONG, ToastAndroid.BOTTOM)
  },
}
