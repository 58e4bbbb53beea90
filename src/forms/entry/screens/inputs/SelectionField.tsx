export { StoredValue as SelectionField } from './StoredValue'
