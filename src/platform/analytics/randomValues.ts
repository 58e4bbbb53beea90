import { getRandomValues } from 'react-native-quick-crypto'

/** Phones have no `crypto`. The analytics library makes identifiers with it, the first one while it is loaded. */
if (!('crypto' in globalThis)) Object.assign(globalThis, { crypto: { getRandomValues } })
