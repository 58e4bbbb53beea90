/** The parts of an open form, for rooms that lay them out in another way than as a list. */
export { ConnectionNotice } from './SubmitButton'
export { EntryDateTime } from './EntryDateTime'
export { Field } from './Field'
export { FormerAnswers } from './FormerAnswers'
export { useAthleteNames } from './useAthleteNames'
export { useFirstError, withName } from './useFirstError'
