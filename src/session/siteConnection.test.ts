/*
 * Pins how a typed address splits into server and site.
 */
import { splitServerUrl } from './siteConnection'

// Letter case stays; scheme, query, outer spaces and the closing slash go.
test.each([
  ['https://Demo.example.com/NorthSide?x=1', ['Demo.example.com', 'NorthSide']],
  [' demo.example.com/northside/ ', ['demo.example.com', 'northside']],
  ['demo.example.com', ['demo.example.com', '']],
])('%j is %j', (address, parts) => {
  expect(splitServerUrl(address)).toEqual(parts)
})
