/** One entry of the system's credential store. */
export interface Credential {
  username: string
  secret: string
}

/** Every operation rejects when the system's store refuses it. */
export interface CredentialStore {
  get(service: string, accessGroup?: string): Promise<Credential | null>
  /** Replaces an entry of that service. */
  set(service: string, credential: Credential, accessGroup?: string): Promise<boolean>
  remove(service: string, accessGroup?: string): Promise<boolean>
  /** The services that have an entry, those of shared access groups among them. */
  services(): Promise<string[]>
}
