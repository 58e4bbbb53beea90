import { AppRegistry, type RootTag } from 'react-native'

import type { RegisterRoot } from './contract'

export const registerRoot: RegisterRoot = (name, root) => {
  AppRegistry.registerComponent(name, () => root)
  const rootTag = document.getElementById('root')
  // The browser's build of the library takes the element itself, which the phones' types don't know.
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion
  AppRegistry.runApplication(name, { initialProps: {}, rootTag: rootTag as unknown as RootTag })
}
