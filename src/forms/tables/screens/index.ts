/**
 * For every full-screen table that edits or opens its cells. The form's own tables stand in `forms/entry`: they hold the
 * inputs of fields, and some of these inputs open such a table themselves.
 */
export { FullScreenModal } from './FullScreenModal'
export { TableDrawer } from './TableDrawer'
export { TableMenuView } from './TableMenuView'
export { useAboveDrawer } from './useAboveDrawer'
