export type * from './records'
