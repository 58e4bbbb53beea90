/** Drawings of the body: how they are drawn, shown, enlarged and touched. */
export type { Region, Side } from './drawFigure'
export { ZoomableFigure } from './ZoomableFigure'
