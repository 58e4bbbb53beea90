export { StoredValue as TimeField } from './StoredValue'
