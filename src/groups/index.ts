export { EventSummaryProvider } from './EventSummaryProvider'
export { GroupsProvider, useGroups } from './GroupsProvider'
export { peopleCount } from './peopleCount'
