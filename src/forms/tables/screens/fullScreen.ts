/**
 * For every full-screen table that edits or opens its cells. A door of its own, without the form's tables: those hold
 * the inputs of fields, and some of these inputs open such a table themselves.
 */
export { FullScreenModal } from './FullScreenModal'
export { TableDrawer } from './TableDrawer'
export { TableMenuView } from './TableMenuView'
export { useAboveDrawer } from './useAboveDrawer'
