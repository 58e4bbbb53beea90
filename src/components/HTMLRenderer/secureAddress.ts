/** Web addresses in a server's text become secure ones, whether written with "http://" or without a scheme. */
export const secureAddress = (address: string) => {
  const trimmed = address.trim()
  if (/^(https:\/\/|mailto:|tel:|data:)/i.test(trimmed)) return trimmed
  return `https://${trimmed.replace(/^(http:)?\/\//i, '')}`
}
