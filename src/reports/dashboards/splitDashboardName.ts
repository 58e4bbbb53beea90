/** The server writes the category behind the name: "Squad Readiness~~~Monitoring". */
export function splitDashboardName(text: string) {
  const [name = '', mainCategory] = text.split('~~~')
  return { name, mainCategory: mainCategory || undefined }
}
