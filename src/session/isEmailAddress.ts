/**
 * Checks the form of an email address alone; `anna@localhost` fails, as the domain needs a dot.
 */
const LABEL = '[a-z\\d](?:[a-z\\d-]{0,61}[a-z\\d])?'

const ADDRESS = new RegExp(`^[\\w.!#$%&'*+/=?^\`{|}~-]+@${LABEL}(?:\\.${LABEL})+$`, 'i')

export const isEmailAddress = (text: string) => ADDRESS.test(text)
