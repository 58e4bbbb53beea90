export { type Country, findCountry, mainCountryOf } from './countries'
export { parsePhone, PhoneTypes } from './parsePhone'
export { PhoneNumberInput } from './PhoneNumberInput'
