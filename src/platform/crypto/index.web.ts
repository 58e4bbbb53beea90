/*
 * Does the same work as the native variant in plain JavaScript, with the noble libraries.
 */
import { cbc } from '@noble/ciphers/aes.js'
import { randomBytes } from '@noble/ciphers/utils.js'
import { pbkdf2Async } from '@noble/hashes/pbkdf2.js'
import { sha256 } from '@noble/hashes/sha2.js'

import type { Crypto } from './contract'

export * from './contract'

export const crypto: Crypto = {
  randomBytes,
  // The library throws synchronously on a key or vector of the wrong length; async makes that a
  // rejection.
  encrypt: async (data, key, iv) => cbc(key, iv).encrypt(data),
  decrypt: async (data, key, iv) => cbc(key, iv).decrypt(data),
  pbkdf2Sha256: (password, salt, iterations, keyBytes) =>
    pbkdf2Async(sha256, password, salt, { c: iterations, dkLen: keyBytes }),
}
