// A ".tsx" like the iPhone's: the bundler would prefer a ".ts".
export { useBackButton } from './backButton'
export type * from './contract'
export { Window } from './Window'
