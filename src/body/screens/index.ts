/** The inputs of fields that ask where on the body something is. */
export { BodyAreaField } from '../areas/BodyAreaField'
export { OSICSField } from '../osics/OSICSField'
export { OSIICSDatabase } from '../osiics/OSIICSDatabase'
