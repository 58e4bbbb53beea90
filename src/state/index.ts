export { createHolder } from './createHolder'
export { observeFields } from './observeFields'
