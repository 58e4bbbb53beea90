import type { PropsWithChildren } from 'react'

export { KioskModeProvider, useKioskMode } from './KioskModeProvider'

/** The coach's current group. Still to be built. */
export const GroupsProvider = ({ children }: PropsWithChildren) => children

/** The recent entries. Still to be built. */
export const EventSummaryProvider = ({ children }: PropsWithChildren) => children
