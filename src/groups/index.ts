export { EventSummaryProvider } from './EventSummaryProvider'
export { GroupsProvider, useGroups } from './GroupsProvider'
export { distinctNames, fullName } from './names'
export { peopleCount } from './peopleCount'
