/** Pure code needs no stand-in: tests run what the browser runs. */
export * from './index.web'
