import { format } from 'date-fns'

/** The device's local time as the site's description is asked with. */
export const makeClientTimeString = () => format(new Date(), 'dd-MM-yyyy HH:mm')

/** The device's local time as sign-in requests carry it. */
export const makeIsoTimeString = () => format(new Date(), "yyyy-MM-dd'T'HH:mm")
