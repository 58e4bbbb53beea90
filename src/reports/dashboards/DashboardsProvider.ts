import { createHolder } from '@/state'

/** The dashboards of the site. Still to be built: it has none. */
interface Dashboards {
  getDashboardById: (id: number | string) => { id: number; name: string } | undefined
}

const NO_DASHBOARDS: Dashboards = { getDashboardById: () => undefined }

export const [DashboardsProvider, useDashboards] = createHolder({ outside: NO_DASHBOARDS, create: () => NO_DASHBOARDS })
