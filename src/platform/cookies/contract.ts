/** The cookies that web views and web requests share. */
export interface CookieStore {
  get(address: string): Promise<Record<string, string>>
  set(address: string, name: string, value: string): Promise<boolean>
  /** Of all sites: those of a sign-in page's provider would let the next person into the same account. */
  clear(): Promise<void>
}
