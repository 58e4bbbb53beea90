/*
 * Records alerts, menus and notices in arrays instead of showing them. A menu lands in the same
 * list as the alerts, with its cancel text as the last button, so pressDialogButton works for
 * both.
 */
import type { DialogButton, DialogOptions, Dialogs } from './contract'

export * from './contract'

export interface ShownDialog extends DialogOptions {
  title: string
  message: string | undefined
  buttons: readonly DialogButton[]
}

/** Open alerts, the newest last. */
export const openDialogs: ShownDialog[] = []
export const notices: string[] = []

export const dialogs: Dialogs = {
  alert(title, message, buttons = [{ text: 'OK' }], options = {}) {
    openDialogs.push({ title, message, buttons, ...options })
  },
  choose({ options, cancelText, ...menu }) {
    openDialogs.push({ ...menu, buttons: [...options, { text: cancelText, style: 'cancel' }] })
  },
  notice: (text) => void notices.push(text),
}

/** Presses a button of the newest alert, which closes it. */
export function pressDialogButton(text: string) {
  const button = openDialogs.at(-1)?.buttons.find((candidate) => candidate.text === text)
  if (!button) throw new Error(`No open alert has a button "${text}"`)
  // Goes before the handler runs: an alert that the handler opens would otherwise be the one taken
  // off.
  openDialogs.pop()
  button.onPress?.()
}
