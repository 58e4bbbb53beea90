/** The cookies that web views and web requests share. */
export interface CookieStore {
  get(address: string): Promise<Record<string, string>>
  set(address: string, name: string, value: string): Promise<boolean>
  clear(address: string): Promise<void>
}
