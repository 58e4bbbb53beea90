import type { Credential, CredentialStore } from './contract'

export * from './contract'

/** By service name; an entry of an access group stands under "group/service". */
export const storedCredentials = new Map<string, Credential>()

let refuses = false

/** The system's store refuses every operation until it is called with false. */
export function refuseCredentials(refuse = true) {
  refuses = refuse
}

function nameOf(service: string, accessGroup?: string) {
  if (refuses) throw new Error('The credential store refused')
  return accessGroup ? `${accessGroup}/${service}` : service
}

export const credentials: CredentialStore = {
  get: async (service, accessGroup) => storedCredentials.get(nameOf(service, accessGroup)) ?? null,
  async set(service, credential, accessGroup) {
    storedCredentials.set(nameOf(service, accessGroup), { ...credential })
    return true
  },
  async remove(service, accessGroup) {
    storedCredentials.delete(nameOf(service, accessGroup))
    return true
  },
  services: async () => Array.from(storedCredentials.keys(), (name) => name.slice(name.lastIndexOf('/') + 1)),
}
