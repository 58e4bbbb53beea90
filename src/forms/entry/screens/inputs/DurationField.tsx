export { StoredValue as DurationField } from './StoredValue'
