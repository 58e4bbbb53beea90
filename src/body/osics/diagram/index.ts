export { type Aspect, BodyDiagram, type BodyLocation } from './BodyDiagram'
