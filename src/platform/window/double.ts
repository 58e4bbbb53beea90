export { useBackButton } from './backButton'
export type * from './contract'
export { Window } from './Window'
