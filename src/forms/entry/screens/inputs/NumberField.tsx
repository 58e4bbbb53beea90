export { StoredValue as NumberField } from './StoredValue'
