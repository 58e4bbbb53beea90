import type { measureButton as Contract } from './measureButton'

/** The toolkit's own measuring answers in a browser when the list has already been drawn somewhere else. */
export const measureButton: typeof Contract = (button, tell) => {
  if (!button) return
  const { width, height, x, y } = button.getBoundingClientRect()
  tell(width, height, x, y)
}
