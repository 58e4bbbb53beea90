export { BodyDiagram, type BodyLocation } from './BodyDiagram'
