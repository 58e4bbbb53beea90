export { StoredValue as CalculationField } from './StoredValue'
