/** Browsers have every locale facility. */
export function installLocaleSupport() {}
export function loadNames(_tag: string) {}

/** Screen readers read a page with the voice of its language. */
export function tellLanguage(tag: string) {
  document.documentElement.lang = tag
}
