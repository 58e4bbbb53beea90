export { createHolder } from './createHolder'
export { Fetched } from './Fetched'
export { observeFields } from './observeFields'
export { mergeLists } from './mergeLists'
