import type { PropsWithChildren } from 'react'

export const FormsProvider = ({ children }: PropsWithChildren) => children
export const CalculationsProvider = ({ children }: PropsWithChildren) => children
