/** Servers write date formats in tokens of their own: "DD/MM/YYYY" is shown as "dd/LL/yyyy". */
export function toDisplayDateFormat(format: string) {
  return format.replace('DD', 'dd').replace('MMM', 'LLL').replaceAll('Y', 'y').replace('A', 'a').replace('MM', 'LL')
}
