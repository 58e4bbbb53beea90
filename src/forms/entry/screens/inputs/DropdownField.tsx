export { StoredValue as DropdownField } from './StoredValue'
