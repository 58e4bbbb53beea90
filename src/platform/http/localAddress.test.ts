/*
 * Checks that addresses are mapped to the local server and back without loss, query and fragment
 * included. The last row begins with the mapped host but continues, and stays as it is: only whole
 * hosts match.
 */
import { localAddress, publicAddress } from './localAddress'

// The map is read as soon as the module loads.
jest.mock('@/config', () => {
  process.env.EXPO_PUBLIC_HOST_MAP = 'demo.example.com=http://192.168.0.10:8080'
  return { IS_DEV_MODE: true }
})

const addresses = [
  ['https://demo.example.com/northside/x?y=/z#a', 'http://192.168.0.10:8080/hosts/demo.example.com/northside/x?y=/z#a'],
  ['https://other.example.com/northside', 'https://other.example.com/northside'],
  ['https://demo.example.com.evil.example/', 'https://demo.example.com.evil.example/'],
] as const

it.each(addresses)('serves %s at %s, and knows the way back', (address, local) => {
  expect(localAddress(address)).toBe(local)
  expect(publicAddress(local)).toBe(address)
})
