export { StoredValue as DateField } from './StoredValue'
