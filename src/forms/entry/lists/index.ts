export { expectedEntriesOf } from './expectedEntries'
export { offeredGroups } from './offeredGroups'
export { FormsProvider, useForms } from './FormsProvider'
