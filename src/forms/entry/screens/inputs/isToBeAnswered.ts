import type { Field } from '@/forms/engine'

/** The star is for those who can do something about an empty field. */
export const isToBeAnswered = ({ required, canBeEntered, entryIsRestricted }: Field) =>
  required && canBeEntered && !entryIsRestricted
