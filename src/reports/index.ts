import type { PropsWithChildren } from 'react'

/** The dashboards of the site. Still to be built. */
export const DashboardsProvider = ({ children }: PropsWithChildren) => children

/** The saved reports. Still to be built. */
export const ReportsProvider = ({ children }: PropsWithChildren) => children
