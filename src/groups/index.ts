export { EventSummaryProvider, useEventSummary } from './EventSummaryProvider'
export { GroupsProvider, useGroups } from './GroupsProvider'
