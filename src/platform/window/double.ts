export type * from './contract'
export { Modal as Window } from 'react-native'
