import type { PropsWithChildren } from 'react'

/** A device that a whole team shares. Still to be built: kiosk mode is off. */
export const KioskModeProvider = ({ children }: PropsWithChildren) => children

/** The coach's current group. Still to be built. */
export const GroupsProvider = ({ children }: PropsWithChildren) => children

/** The recent entries. Still to be built. */
export const EventSummaryProvider = ({ children }: PropsWithChildren) => children
