import { kelvoraAPI, logFailure } from '@/api'
import { openResource } from '@/files'
import { dialogs } from '@/platform/dialogs'
import { links } from '@/platform/links'

import { secureAddress } from './secureAddress'

/**
 * Opens a link of a server's text. The session goes along only to files of the connected site, which no other app could
 * fetch; everything else belongs to the system.
 */
export const openURL = async (url: string) => {
  const address = secureAddress(url)
  if (address.toLowerCase().startsWith(`${kelvoraAPI.kelvoraAPIUrl.toLowerCase()}/getresource`)) {
    await openResource(address).catch((error: unknown) => logFailure('[RESOURCE]', error))
    return
  }
  await links.open(address).catch(() => {
    dialogs.alert('Something went wrong', `unable to open URL: ${url}`)
  })
}
