import { hostOf, kelvoraAPI } from '@/api'
import { getFileType } from '@/files'

const isFileName = (name: string) => {
  const extension = name.split('.').at(-1)
  return /^html?$/i.test(extension ?? '') || getFileType(extension) !== getFileType()
}

/** "/rules.pdf", "rules.pdf" and "docs/rules", and not "example.org" or "example.org/rules.pdf". */
function isOfSite(address: string) {
  const [first = '', ...others] = address.split(/[?#]/, 1).join('').split('/')
  return !first.includes('.') || /^\.+$/.test(first) || (others.length === 0 && isFileName(first))
}

/**
 * The address that a server's text means. Web addresses become secure ones, whether written with "http://" or without a
 * scheme; those without a host are read against the site.
 */
export const secureAddress = (address: string) => {
  const trimmed = address.trim()
  if (/^(https:\/\/|mailto:|tel:|data:)/i.test(trimmed)) return trimmed
  const hasHost = /^(http:)?\/\//i.test(trimmed)
  if (hasHost || !isOfSite(trimmed)) return `https://${trimmed.replace(/^(http:)?\/\//i, '')}`
  const site = kelvoraAPI.kelvoraAPIUrl
  return trimmed.startsWith('/') ? `https://${hostOf(site)}${trimmed}` : `${site}/${trimmed}`
}
