export { Calendar } from './Calendar'
export { DatePicker } from './DatePicker'
export { SelectTime, type TimeOfDay } from './SelectTime'
