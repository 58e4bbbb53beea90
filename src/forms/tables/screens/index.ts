export * from './fullScreen'
export { FormTable } from './FormTable'
