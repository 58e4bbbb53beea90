export { fieldsToShow, type FieldItem, getSection, isTableItem, type SectionItem, type TableItem } from './getSection'
