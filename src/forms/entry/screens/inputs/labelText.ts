import type { FieldItem } from '../../items'

type LabelledField = Pick<FieldItem, 'translationName' | 'required' | 'canBeEntered' | 'entryIsRestricted'>

/** The star is for those who can do something about an empty field. */
export const labelText = ({ translationName, required, canBeEntered, entryIsRestricted }: LabelledField) =>
  `${translationName} ${required && canBeEntered && !entryIsRestricted ? '*' : ''}`
