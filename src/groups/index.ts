import type { PropsWithChildren } from 'react'

export { GroupsProvider, useGroups } from './GroupsProvider'
export { KioskModeProvider, useKioskMode } from './KioskModeProvider'

/** The recent entries. Still to be built. */
export const EventSummaryProvider = ({ children }: PropsWithChildren) => children
