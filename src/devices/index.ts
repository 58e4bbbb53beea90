import type { PropsWithChildren } from 'react'

/** The sync with Apple Health. Still to be built. */
export const HealthKitProvider = ({ children }: PropsWithChildren) => children

/** Bluetooth measuring devices. Still to be built. */
export const BleProvider = ({ children }: PropsWithChildren) => children
