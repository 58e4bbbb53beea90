/** Browsers have every locale facility. */
export function installLocaleSupport() {}
export function loadNames(_tag: string) {}
