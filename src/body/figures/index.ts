/** Drawings of the body: how they are drawn, shown, enlarged and touched. */
export { type Figure, figureOf, type Region, type RegionPlan, type Side, SIDES } from './drawFigure'
export { ZoomableFigure } from './ZoomableFigure'
