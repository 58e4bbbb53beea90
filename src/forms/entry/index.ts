import type { PropsWithChildren } from 'react'

export const FormsProvider = ({ children }: PropsWithChildren) => children
export * from './calculations'
