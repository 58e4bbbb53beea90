import { getImageHeaders, kelvoraAPI, logFailure } from '@/api'
import { i18n } from '@/i18n'
import { dialogs } from '@/platform/dialogs'
import { links } from '@/platform/links'
import { files, transfer } from '@/platform/transfer'

import { secureAddress } from './secureAddress'

const openResource = async (address: string) => {
  const path = await transfer.downloadNamed({ address, headers: getImageHeaders(), folder: files.cacheFolder })
  if (!(await files.open(path))) dialogs.notice(i18n.t('components.utils.download-file.could-not-open-no-app'))
}

/**
 * Opens a link of a server's text. The session goes along only to files of the connected site, which no other app could
 * fetch; everything else belongs to the system.
 */
export const openURL = async (url: string) => {
  const address = url.trim()
  if (address.toLowerCase().startsWith(`${kelvoraAPI.kelvoraAPIUrl.toLowerCase()}/getresource`)) {
    await openResource(address).catch((error: unknown) => logFailure('[RESOURCE]', error))
    return
  }
  await links.open(secureAddress(address)).catch(() => {
    dialogs.alert('Something went wrong', `unable to open URL: ${url}`)
  })
}
