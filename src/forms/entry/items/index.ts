export {
  type ItemLocation,
  type SectionEntry,
  type ItemRow,
  type SectionRow,
  type ShownSection,
  ShownSections,
} from './ShownSections'
export { embeddedEventProperties, embeddedReportProperties } from './embeddedProperties'
export { getSection, isTableItem, type TableItem } from './getSection'
