/** New texts start here. A language that doesn't have one yet shows it in English. */
export const untranslated = {
  'components.table.wrong-row': 'Row {{rowNumber}}: {{error}}',
  'screens.form.group-menu': 'Options for this entry',
  'screens.login.link-title': 'Sign in at {{server}}?',
  'screens.login.link-text':
    'A link leads there, and what you enter afterwards goes to that server. Go on only if you know who sent it.',
  'screens.login.link-used':
    'The link that you came by counts only once. Ask for a new one, or choose "{{way}}" to get a password.',
  'screens.login.pause': 'Too many failed attempts. Try again in {{count}} minute.',
  'screens.login.pause_plural': 'Too many failed attempts. Try again in {{count}} minutes.',
  'screens.switch-account.entries-wait':
    'Entries of {{name}} have not been sent yet. They stay on this device, and are sent when {{name}} signs in here again.',
  'screens.switch-account.unsent-title': 'An entry has not been sent yet',
  'screens.switch-account.unsent-title_plural': '{{count}} entries have not been sent yet',
  'screens.switch-account.unsent-message':
    'What waits stays on this device, and is sent when {{name}} signs in here again.',
  'screens.security.no-sensor':
    'This device recognises no face or fingerprint. Set it up in the settings of the device first, if it has a sensor.',
  'errors.link-not-opened': 'This link could not be opened',
  'errors.link-leads-nowhere': 'What it leads to is no longer there, or you may not see it.',
  'errors.no-access':
    'You have no right to do this. Your organisation decides who may see and enter what, and can give it to you.',

  'screens.mfa-code.backup-code': 'Backup code',
  'screens.mfa-code.use-backup-code': 'Use a backup code',
  'screens.mfa-code.use-verification-code': 'Use a verification code',

  'screens.form.entry-gone.title': 'This entry has been deleted',
  'screens.form.entry-gone.message':
    'Somebody has deleted it since you opened it. What you see here can be saved as a new entry.',
  'screens.form.entry-gone.save': 'Save as a new entry',

  'components.form.file-upload-field.signed-out': 'Sign in again to send it',
  'screens.form.former-answers.title': 'This form has changed',
  'screens.form.former-answers.subtitle':
    'These answers have no place in it any more. Enter them anew where they belong.',

  'screens.ble-input-field.measure-again': 'Measure again',
  'screens.healthkit.configuration.incomplete': 'Some data has not arrived',
  'screens.healthkit.configuration.bring-the-rest': 'Sync again to bring the rest.',

  'screens.form.locked-meanwhile': 'Somebody has locked it since you opened it, so your changes can’t be saved.',
  'screens.form.maybe-saved.title': 'Is this entry saved already?',
  'screens.form.maybe-saved.message':
    'The connection was lost when it was sent. The server has an entry of the same time with other answers: it may be this one, and corrected since.',
  'screens.form.maybe-saved.same': 'It is the same entry',
  'screens.form.maybe-saved.another': 'It is another entry',

  'screens.offline-pending-uploads-screen.maybe-saved.row': 'May be saved already. Tap to decide',
  'screens.offline-pending-uploads-screen.maybe-saved.reason':
    'The connection was lost when this entry of {{formName}} was sent. The server has one of the same time with other answers: it may be this one, and corrected since.',
  'screens.offline-pending-uploads-screen.held-back.title': 'An entry could not be sent',
  'screens.offline-pending-uploads-screen.held-back.title_plural': '{{count}} entries could not be sent',
  'screens.offline-pending-uploads-screen.held-back.view': 'View',
  'screens.offline-pending-uploads-screen.open-entry': 'Open entry',
  'screens.offline-pending-uploads-screen.send-without-file': 'Send without this file',
  'screens.offline-pending-uploads-screen.may-be-corrected':
    'Nothing that was typed is lost. You can open the entry, correct it and save it again.',
  'screens.offline-pending-uploads-screen.may-be-read': 'You can still open the entry and read what was typed.',
} as const
