/** For every full-screen table that edits or opens its cells. */
export { FullScreenModal } from './FullScreenModal'
export { TableDrawer } from './TableDrawer'
export { TableMenuView } from './TableMenuView'

export { FormTable } from './FormTable'
