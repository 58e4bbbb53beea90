/**
 * A browser still knows whoever signed in to a provider there before. At this wish OpenID providers ask for a name again;
 * others ignore it.
 */
export const askAgain = (address: string) =>
  /[?&]client_id=/.test(address) && !/[?&]prompt=/.test(address) ? address.replace('?', '?prompt=login&') : address
