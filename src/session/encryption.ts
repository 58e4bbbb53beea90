import { AppConfig } from '@/config'
import { crypto } from '@/platform/crypto'
import type { EncryptedPayload } from '@/storage'

const KEY_BYTES = 32
const IV_BYTES = 16

export const toBase64 = (bytes: Uint8Array) => btoa(Array.from(bytes, (byte) => String.fromCharCode(byte)).join(''))

export const fromBase64 = (text: string) => Uint8Array.from(atob(text), (character) => character.charCodeAt(0))

export const randomKey = () => crypto.randomBytes(KEY_BYTES)

/** The key that belongs to a PIN of the maker's former mobile app. */
export const generateEncryptionKey = (pin: string) =>
  crypto.pbkdf2Sha256(pin, AppConfig.MIGRATION_SALT, 5000, KEY_BYTES)

/** Both texts are base64. */
export async function encryptData(value: unknown, key: Uint8Array): Promise<EncryptedPayload> {
  const iv = crypto.randomBytes(IV_BYTES)
  const cipher = await crypto.encrypt(new TextEncoder().encode(JSON.stringify(value)), key, iv)
  return { cipher: toBase64(cipher), iv: toBase64(iv) }
}

/** Rejects for a wrong key and for damaged texts. */
export async function decryptData({ cipher, iv }: EncryptedPayload, key: Uint8Array): Promise<unknown> {
  const text = await crypto.decrypt(fromBase64(cipher), key, fromBase64(iv))
  return JSON.parse(new TextDecoder().decode(text))
}
