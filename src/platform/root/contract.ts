import type { ComponentType } from 'react'

/** Gives the system the component that it shows when the app opens. */
export type RegisterRoot = (name: string, root: ComponentType) => void
