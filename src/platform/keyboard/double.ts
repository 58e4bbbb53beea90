/** Tests pretend the library below it. */
export * from './index'
