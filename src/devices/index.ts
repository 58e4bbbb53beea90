import type { PropsWithChildren } from 'react'

export { BleManagerState, BleProvider, useBleManager } from './BleProvider'

/** The sync with Apple Health. Still to be built. */
export const HealthKitProvider = ({ children }: PropsWithChildren) => children
