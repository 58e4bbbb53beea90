/*
 * Encrypts a record under a key derived from a PIN, then decrypts it with the same PIN and with
 * another.
 */
import { decryptData, encryptData, generateEncryptionKey } from './encryption'

test('only the PIN that locked a value opens it, and it never looks the same twice', async () => {
  const value = { username: 'anna', pin: '0420', city: 'Köln' }
  const key = await generateEncryptionKey('0420')
  const payload = await encryptData(value, key)
  expect(await decryptData(payload, await generateEncryptionKey('0420'))).toEqual(value)
  // A new random IV goes into each call, so equal input gives different texts.
  expect(await encryptData(value, key)).not.toEqual(payload)
  await expect(decryptData(payload, await generateEncryptionKey('0421'))).rejects.toBeTruthy()
})
