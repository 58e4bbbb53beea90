export { createHolder } from './createHolder'
