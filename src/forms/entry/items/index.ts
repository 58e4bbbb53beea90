export {
  type ItemLocation,
  type SectionEntry,
  type ItemRow,
  type SectionRow,
  type ShownSection,
  ShownSections,
} from './ShownSections'
export { fieldsToShow, type FieldItem, getSection, isTableItem, type SectionItem, type TableItem } from './getSection'
