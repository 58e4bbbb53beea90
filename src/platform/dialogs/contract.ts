export interface DialogButton {
  text: string
  style?: 'default' | 'cancel' | 'destructive'
  onPress?: () => void
}

export interface DialogOptions {
  /** Whether a press beside the alert closes it, where the system offers that. Not so by default. */
  cancellable?: boolean
  onDismiss?: () => void
}

export interface DialogMenu {
  title: string
  message: string
  /** Android shows three at most. */
  options: readonly DialogButton[]
  cancelText: string
}

export interface Dialogs {
  /** The system's alert. Without buttons it has one that closes it. */
  alert(title: string, message?: string, buttons?: readonly DialogButton[], options?: DialogOptions): void
  /** The system's menu of a few ways on, the likeliest first. */
  choose(menu: DialogMenu): void
  /** A short notice that goes by itself (Android's toast; elsewhere nothing or the nearest thing). */
  notice(text: string): void
}
