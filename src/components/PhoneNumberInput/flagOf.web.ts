/** Many computers have no flags among their signs. */
export const flagOf = (country: string) => country
