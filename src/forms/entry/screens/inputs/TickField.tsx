export { StoredValue as TickField } from './StoredValue'
