/*
 * Lets the user choose files through an input element that is made anew for each call. Every
 * chosen file gets an object URL as its path, which keeps the content readable until `release`
 * revokes it.
 */
import type { PickedFile, Pickers } from './contract'

export * from './contract'

/** The browser asks for the camera by itself, where there is one. */
const choose = (attributes: Partial<Pick<HTMLInputElement, 'accept' | 'capture' | 'multiple'>>) =>
  new Promise<readonly PickedFile[]>((resolve) => {
    const input = Object.assign(document.createElement('input'), { type: 'file', ...attributes })
    // Otherwise the promise would stay pending when the user closes the picker.
    input.addEventListener('cancel', () => resolve([]))
    input.addEventListener('change', () =>
      resolve(
        Array.from(input.files ?? [], (file) => ({
          name: file.name,
          size: file.size,
          type: file.type || 'application/octet-stream',
          path: URL.createObjectURL(file),
        })),
      ),
    )
    // Browsers open the picker only in response to a user's action, so nothing should be awaited
    // before this.
    input.click()
  })

export const pickers: Pickers = {
  pickFiles: ({ imagesOnly, several }) => choose({ accept: imagesOnly ? 'image/*' : '', multiple: several }),
  // Browsers that don't support `capture` ignore it and open their usual file picker.
  pickPhoto: (source) => choose({ accept: 'image/*', ...(source === 'camera' && { capture: 'environment' }) }),
  findLostPhoto: async () => [],
  saveCopy: async () => false,
  release: async (path) => URL.revokeObjectURL(path),
}
