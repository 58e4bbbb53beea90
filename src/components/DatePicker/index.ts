export { Calendar } from './Calendar'
export { CalendarSheet } from './CalendarSheet'
export { DatePicker } from './DatePicker'
export { SelectTime, type TimeOfDay } from './SelectTime'
