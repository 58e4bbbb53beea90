export { StoredValue as SliderField } from './StoredValue'
