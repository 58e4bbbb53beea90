import { getTranslatedErrorMessage } from '@/session'

/** Why a step with the server failed, for the user. The forms engine wraps the failures of its calls. */
export function failureText(thrown: unknown) {
  const { type, error }: { type?: unknown; error?: unknown } = Object(thrown)
  return getTranslatedErrorMessage(type ? thrown : error)
}
