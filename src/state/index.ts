export { createHolder } from './createHolder'
export { Fetched } from './Fetched'
export { observeFields } from './observeFields'
