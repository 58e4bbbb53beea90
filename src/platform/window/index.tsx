// A ".tsx" like the iPhone's: the bundler would prefer a ".ts".
export type * from './contract'
export { Modal as Window } from 'react-native'
