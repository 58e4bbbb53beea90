export { StoredValue as MultiSelectField } from './StoredValue'
