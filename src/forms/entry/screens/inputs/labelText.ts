import type { Field } from '@/forms/engine'

/** The star is for those who can do something about an empty field. */
export const labelText = ({ required, canBeEntered, entryIsRestricted }: Field, label: string) =>
  `${label} ${required && canBeEntered && !entryIsRestricted ? '*' : ''}`
