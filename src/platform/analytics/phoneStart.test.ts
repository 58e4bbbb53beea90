// Takes the global `crypto` away, then loads the real module, which must cope.
jest.mock('react-native-quick-crypto', () => ({
  getRandomValues: (values: Uint8Array) => values.fill(7),
}))

it('loads on phones, whose script engine has no crypto', () => {
  Reflect.deleteProperty(globalThis, 'crypto')
  expect(() => jest.requireActual('./index')).not.toThrow()
})
