export { StoredValue as TextField } from './StoredValue'
