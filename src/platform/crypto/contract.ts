export interface Crypto {
  randomBytes(count: number): Uint8Array
  /** AES-256-CBC with PKCS#7 padding. */
  encrypt(data: Uint8Array, key: Uint8Array, iv: Uint8Array): Promise<Uint8Array>
  /** Rejects when key, vector or data do not fit together. */
  decrypt(data: Uint8Array, key: Uint8Array, iv: Uint8Array): Promise<Uint8Array>
  pbkdf2Sha256(password: string, salt: string, iterations: number, keyBytes: number): Promise<Uint8Array>
}
