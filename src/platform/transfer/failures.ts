import { HttpFailure } from '../http/contract'

/**
 * The system tells in a text what went wrong: the server's status, and sometimes the address with the token in it, which
 * is for nobody's log.
 */
export function asHttpFailure(failure: unknown) {
  if (failure instanceof HttpFailure) return failure
  const text = failure instanceof Error ? failure.message.replaceAll(/\w+:\/\/\S+/g, '(address)') : ''
  const status = Number(/\bstatus:? (\d{3})\b/.exec(text)?.[1])
  return new HttpFailure(text || 'The transfer failed', status ? { status, headers: {}, body: undefined } : undefined)
}
