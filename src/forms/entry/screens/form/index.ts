/** The parts of an open form, for rooms that lay them out in another way than as a list. */
export { Field } from './Field'
