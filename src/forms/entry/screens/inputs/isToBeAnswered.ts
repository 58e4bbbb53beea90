import { type Field, fieldType } from '@/forms/engine'

/** The star is for those who can do something about an empty field. */
export const isToBeAnswered = ({ formItemType, required, canBeEntered, entryIsRestricted }: Field) =>
  required && !fieldType(formItemType)?.from && canBeEntered && !entryIsRestricted
