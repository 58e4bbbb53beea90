export { type FormCategoryGroup, type FormSummary, groupByCategory, HEALTHKIT_FORMS } from './FormCatalogue'
export { offeredGroups } from './offeredGroups'
export { FormsProvider, useForms } from './FormsProvider'
