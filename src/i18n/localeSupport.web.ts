/** Browsers have every locale facility. */
export function installLocaleSupport() {}
