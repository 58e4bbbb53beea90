/**
 * English texts for the navigation tabs and shared controls, each under a flat key. `as const`
 * keeps every wording as a literal type, from which the placeholders are read: `{{count}}` in
 * 'components.dropdown.multiple-selected' obliges a caller of `t` to give `count`.
 */
export const components = {
  'navigation.tab.home': 'Home',
  'navigation.tab.activity': 'Activity',
  'navigation.tab.add-data': 'Add Data',
  'navigation.tab.dashboards': 'Dashboards',
  'navigation.tab.reports': 'Reports',
  'navigation.tab.settings': 'Settings',

  'components.dropdown.placeholder': 'Select an option',
  'components.dropdown.empty-options': 'No options found.',
  'components.dropdown.multiple-selected': '{{count}} selected',

  'components.datepicker.confirm': 'Confirm',
  'components.datepicker.cancel': 'Cancel',
  'components.datepicker.select-month-in': 'Select Month in',
  'components.datepicker.select-year': 'Select Year',
  'components.drag-handle': 'Move',
  'components.refresh-button': 'Refresh',
} as const
