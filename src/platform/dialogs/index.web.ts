/*
 * Draws alerts, menus and notices with plain DOM elements, outside any component tree. A menu is
 * an alert whose last button cancels. An alert ends in one of two ways: a button removes it and
 * runs its own handler, or the browser closes it, which fires "close" and runs onDismiss.
 */
import type { DialogButton, Dialogs } from './contract'

export * from './contract'

const NOTICE_TIME = 3500

function element<Tag extends keyof HTMLElementTagNameMap>(tag: Tag, text: string, style: string) {
  const made = document.createElement(tag)
  // Set as text, so a "<" in a message shows as it is and isn't read as markup.
  made.textContent = text
  made.style.cssText = style
  return made
}

const buttonColor = ({ style }: DialogButton) => (style === 'destructive' ? '#b91c1c' : '#1d4ed8')

export const dialogs: Dialogs = {
  alert(title, message = '', buttons = [{ text: 'OK' }], { cancellable = false, onDismiss } = {}) {
    const font = 'font: 16px system-ui, sans-serif; color: #111827'
    const alert = element('dialog', '', `${font}; max-width: 320px; padding: 20px; border: 0; border-radius: 14px`)
    const row = element('div', '', 'display: flex; flex-wrap: wrap; justify-content: flex-end; gap: 8px')
    for (const button of buttons) {
      const shown = element('button', button.text, `font: inherit; color: ${buttonColor(button)}; padding: 8px 12px`)
      // Removing an open dialog fires no "close" event, so a press doesn't run onDismiss as well.
      // The removal comes first, so that an alert opened by the handler doesn't stack on this one.
      shown.addEventListener('click', () => {
        alert.remove()
        button.onPress?.()
      })
      row.append(shown)
    }
    alert.append(
      element('h2', title, 'font-size: 18px; margin: 0 0 8px'),
      element('p', message, 'margin: 0 0 16px; white-space: pre-line; overflow-wrap: anywhere'),
      row,
    )
    // Only a press beside the alert and the Escape key close it in this way.
    alert.setAttribute('aria-label', title)
    // "none" rules out the Escape key, too; without the attribute, Escape would close a modal
    // dialog.
    alert.setAttribute('closedby', cancellable ? 'any' : 'none')
    alert.addEventListener('close', () => {
      alert.remove()
      onDismiss?.()
    })
    document.body.append(alert)
    alert.showModal()
  },

  choose: ({ title, message, options, cancelText }) =>
    dialogs.alert(title, message, [...options, { text: cancelText, style: 'cancel' }], { cancellable: true }),

  notice(text) {
    const place = 'position: fixed; bottom: 64px; left: 50%; transform: translateX(-50%); z-index: 1000'
    const look = 'padding: 10px 16px; border-radius: 20px; font: 14px system-ui, sans-serif'
    const shown = element('output', text, `${place}; ${look}; color: #fff; background: #374151`)
    document.body.append(shown)
    setTimeout(() => shown.remove(), NOTICE_TIME)
  },
}
