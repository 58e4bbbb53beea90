/*
 * Runs AES and key derivation in the native crypto library and copies its buffers into plain
 * Uint8Arrays.
 */
import { createCipheriv, createDecipheriv, pbkdf2, randomBytes } from 'react-native-quick-crypto'

import type { Crypto } from './contract'

export * from './contract'

const CIPHER = 'aes-256-cbc'

function run(cipher: ReturnType<typeof createCipheriv | typeof createDecipheriv>, data: Uint8Array) {
  // CBC holds back the last block for its padding, so both parts are needed: encrypting 20 bytes
  // gives 16 here and 16 from final().
  const start = cipher.update(data)
  const end = cipher.final()
  const whole = new Uint8Array(start.length + end.length)
  whole.set(start)
  whole.set(end, start.length)
  return whole
}

export const crypto: Crypto = {
  randomBytes: (count) => new Uint8Array(randomBytes(count)),
  encrypt: async (data, key, iv) => run(createCipheriv(CIPHER, key, iv), data),
  // Wrong padding makes final() throw, which the async function turns into a rejection.
  decrypt: async (data, key, iv) => run(createDecipheriv(CIPHER, key, iv), data),
  pbkdf2Sha256: (password, salt, iterations, keyBytes) =>
    new Promise((resolve, reject) => {
      pbkdf2(password, salt, iterations, keyBytes, 'sha256', (failure, key) => {
        if (key) resolve(new Uint8Array(key))
        else reject(failure ?? new Error('No key was derived'))
      })
    }),
}
