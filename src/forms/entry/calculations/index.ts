export { CalculationsProvider, useCalculations } from './CalculationsProvider'
