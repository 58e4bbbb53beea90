export { StoredValue as BleInputField } from './StoredValue'
