export * from './fullScreen'
export { FormTable } from './FormTable'
export { GroupEntryList } from './GroupEntryList'
