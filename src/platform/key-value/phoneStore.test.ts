import { openStore } from './index'

const mockKeys = new Map<string, string>()
const mockCreate = jest.fn((_options: { encryptionKey?: string }) => ({}))

jest.mock('expo-secure-store', () => ({
  getItem: (name: string, { keychainService }: { keychainService: string }) =>
    mockKeys.get(`${keychainService}/${name}`) ?? null,
  setItem: (name: string, key: string, { keychainService }: { keychainService: string }) =>
    mockKeys.set(`${keychainService}/${name}`, key),
}))
const mockDelete = jest.fn()
jest.mock('react-native-mmkv', () => ({
  createMMKV: (options: object) => mockCreate(options),
  deleteMMKV: (name: string) => mockDelete(name),
}))
jest.mock('../crypto', () => jest.requireActual('../crypto/double'))

it('opens an encrypted store with the same key each time, and gives every store its own', () => {
  openStore('kelvora1', { encrypted: true, keychainService: 'kelvora1-store' })
  openStore('kelvora1', { encrypted: true, keychainService: 'kelvora1-store' })
  openStore('kelvora2', { encrypted: true })
  openStore('default')

  const [first, again, other, open] = mockCreate.mock.calls.map(([options]) => options)
  expect(first).toMatchObject({ id: 'kelvora1', encryptionKey: expect.any(String), encryptionType: 'AES-256' })
  expect(first?.encryptionKey).toHaveLength(32)
  expect(again).toEqual(first)
  expect(other?.encryptionKey).not.toBe(first?.encryptionKey)
  expect(open).toMatchObject({ id: 'default' })
  expect(open).not.toHaveProperty('encryptionKey')
})

it('starts anew where a backup has brought a store back without its key', () => {
  mockKeys.clear()
  openStore('kelvora1', { encrypted: true })
  expect(mockDelete.mock.lastCall).toEqual(['kelvora1'])

  mockDelete.mockClear()
  openStore('kelvora1', { encrypted: true })
  openStore('default')
  expect(mockDelete).not.toHaveBeenCalled()
})
