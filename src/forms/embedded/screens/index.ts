/** The inputs of fields that show other entries, a report about them, or a dashboard. */
export { EmbeddedDashboard } from './EmbeddedDashboard'
export { EmbeddedEvent } from './EmbeddedEvent'
export { EmbeddedReport } from './EmbeddedReport'
