import type { ModalProps } from 'react-native'

/** A window over all that the app shows. Dialogs, menus and full screens open in one. */
export type WindowProps = Omit<ModalProps, 'onDismiss' | 'presentationStyle' | 'supportedOrientations'>
