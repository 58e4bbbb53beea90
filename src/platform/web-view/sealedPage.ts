/** Puts a policy before a page of the app's own: its scripts run, but nothing leaves it and nothing else is loaded. */
export const sealPage = (html: string) =>
  `<meta http-equiv="Content-Security-Policy" content="default-src 'none'; script-src 'unsafe-inline' 'unsafe-eval'; style-src 'unsafe-inline'">${html}`
