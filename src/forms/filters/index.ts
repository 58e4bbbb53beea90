/** Filters of a form's fields, for reports and for the search of entries to link. */
export {
  bareFilters,
  filtersOfOthers,
  filtersToSend,
  type FilterableField,
  type FormFilterItem,
  type ReportFilter,
  restoreFilters,
} from './filterRows'
export { ReportFilters } from './ReportFilters'
export { schemaFields } from './schemaFields'
export { useFormFilters } from './useFormFilters'
