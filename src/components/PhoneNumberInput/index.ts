export { type Country, findCountry } from './countries'
export { parsePhone, PhoneTypes } from './parsePhone'
export { PhoneNumberInput } from './PhoneNumberInput'
