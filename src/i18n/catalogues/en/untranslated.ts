/** New texts start here. A language that doesn't have one yet shows it in English. */
export const untranslated = {
  'components.utils.profile-image-upload.allow-kelvora-access-photos': 'Allow Varnholt QPX to access your photos?',
  'components.form.file-upload-field.retry': 'Try {{fileName}} again',
  'components.form.file-upload-field.remove': 'Remove {{fileName}}',
  'components.form.file-upload-field.connection-dropped': "Couldn't Upload: Connection Dropped",
  'components.form.file-upload-field.not-kept': 'The file could not be kept on this device',
  'components.form.file-upload-field.remove-and-retry': "Couldn't Upload: Try removing the upload and retrying",

  'form.body-area.remove': 'Remove {{area}}',
  'form.body-area.show-whole': 'Show the whole figure',

  'form.osics.no-options': 'No options found',
  'form.osics.save-selected': 'Save selected',
  'form.osics.show-below': 'Show what belongs to {{diagnosis}}',

  'components.drag-handle': 'Move',
  'components.refresh-button': 'Refresh',

  'components.table.previous-row': 'Previous row',
  'components.table.next-row': 'Next row',
  'components.table.row-count': 'Rows to add',
  'components.table.fewer-rows': 'One row less',
  'components.table.more-rows': 'One row more',

  'screens.ble-input-field.connecting': 'Connecting...',

  'screens.healthkit.interrupted': 'The sync was interrupted. Please try again.',
  'screens.healthkit.locked': 'Your health data can only be read while your phone is unlocked.',
  'screens.healthkit.not-opened': 'Apple Health could not be opened.',

  'screens.form.answer-first': 'Answer "{{fieldName}}" first.',
  'screens.form.first-error': '{{count}} field has to be mended. {{error}}',
  'screens.form.first-error_plural': '{{count}} fields have to be mended. The first: {{error}}',

  'components.switch-group-sheet.show-list': 'Show as a list',
  'components.switch-group-sheet.show-tiles': 'Show as tiles',

  'components.offline-status-bar.signed-out': 'Not signed in to the server. Sign in',

  'errors.session-ended': 'Your session has ended. Please go back and sign in again.',
  'screens.home.migration-complete': 'Migration complete',
  'screens.recent-activity.to-top': 'Back to the top',

  'errors.try-again': 'Try again',
  'errors.slow': 'This is taking longer than usual.',
  'errors.go-back': 'Go back',
  'screens.form.outdated.title': 'Some values are not up to date',
  'screens.form.outdated.message': 'Calculated values could not be updated. They may not match what you have entered.',
  'screens.form.outdated.save': 'Save anyway',
  'screens.form.partly-saved.title': 'Some entries were not saved',
  'screens.form.partly-saved.message': 'The server has the others. These are missing: {{names}}',
  'screens.form.not-saved': 'not saved',
  'screens.form.files-missing.title': 'Some files are not there yet',
  'screens.form.files-missing.message': 'They could not be uploaded. The entry can be saved without them.',
  'screens.form.files-missing.save': 'Save without them',
  'screens.form.links-missing.title': 'Some records are not linked yet',
  'screens.form.links-missing.message': 'The entry itself is saved. {{reason}}',
  'screens.form.back-to-form': 'Back to the form',
  'errors.list-not-loaded': 'This list could not be loaded.',
  'errors.group-not-loaded': 'This group could not be loaded.',
  'errors.not-saved': 'Your changes could not be saved.',
  'errors.screen-not-shown': 'This screen could not be shown.',
  'errors.field-not-shown': '{{name}} could not be shown.',
  'errors.profile-not-loaded': 'This profile could not be loaded.',
  'screens.offline-use-screen.delete-all': 'Delete all downloads',
  'screens.offline-use-screen.download-all': 'Download all',
  'screens.offline-use-screen.download-failed': 'This form could not be downloaded. Please try again.',
  'errors.device-full': 'Your entry could not be kept on this device. Make some room on it and try again.',
  'errors.file-missing': '{{fileName}} is no longer on this device.',
  'errors.entry-damaged': 'The entry could not be read any more.',

  'screens.pin.pause': 'Too many wrong PINs. Try again in {{count}} minute.',
  'screens.pin.pause_plural': 'Too many wrong PINs. Try again in {{count}} minutes.',

  'screens.terms-list.attention': 'Attention',
  'screens.terms-list.application-terms-required-to-proceed': 'You must accept the application terms to proceed.',
  'screens.terms-list.return': 'Return',
  'screens.terms-list.uncheck-box-logout': 'Uncheck box and log out',

  'screens.report-view.ascending': 'ascending',
  'screens.report-view.descending': 'descending',
  'screens.create-report.fewer-periods': 'One period less',
  'screens.create-report.more-periods': 'One period more',
} as const
