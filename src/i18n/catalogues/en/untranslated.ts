/** New texts start here. A language that doesn't have one yet shows it in English. */
export const untranslated = {
  'components.table.wrong-row': 'Row {{rowNumber}}: {{error}}',
  'screens.form.group-menu': 'Options for this entry',
} as const
