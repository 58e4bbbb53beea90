/*
 * Opens an address; a failure is logged and doesn't reach the caller.
 */
import { logFailure } from '@/api'
import { links } from '@/platform/links'

export const openPage = (address: string) => links.open(address).catch((error: unknown) => logFailure('[LINKS]', error))
