export { findCountry, mainCountryOf } from './countries'
export { PhoneNumberInput } from './PhoneNumberInput'
export { parsePhone, phoneText, PhoneTypes } from './phones'
