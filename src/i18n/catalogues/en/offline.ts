/**
 * English texts for the offline use screen, the queue of pending uploads and the status bar that
 * tells of the connection. A name in double braces is replaced by the value given under it, or by
 * nothing where that is missing. Where a key also stands with "_plural" at its end, `t` chooses by
 * `count`: 'held-back' reads "An entry could not be sent" for 1 and "3 entries could not be sent"
 * for 3. The endings "-none", "-singular" and "-plural" of 'view-uploads-desc' mean nothing to
 * `t`, so a caller has to pick among those three keys itself.
 */
export const offline = {
  'screens.offline-use-screen.title': 'Offline Use',
  'screens.offline-use-screen.view-uploads': 'View Uploads',
  'screens.offline-use-screen.view-uploads-desc-none': 'No uploads pending',
  'screens.offline-use-screen.view-uploads-desc-singular': '1 upload pending',
  'screens.offline-use-screen.view-uploads-desc-plural': '{{count}} uploads pending',
  'screens.offline-use-screen.mobile-data': 'Use mobile data',
  'screens.offline-use-screen.mobile-data-desc':
    'Download and sync forms when using mobile data. Recommended setting: On',
  'screens.offline-use-screen.downloads-title': 'Downloads',
  'screens.offline-use-screen.events': 'Event Forms',
  'screens.offline-use-screen.events-desc':
    'Downloading content for events allows you to enter data seamlessly while offline. Only events that are available offline and require additional downloading appear here. Some events share downloaded content.',
  'screens.offline-use-screen.downloaded-events-title': 'Downloaded',
  'screens.offline-use-screen.available-events-title': 'Available to download',
  'screens.offline-use-screen.settings': 'Settings',
  'screens.offline-use-screen.available-events-empty': 'All events have been downloaded',
  'screens.offline-use-screen.storage-size-other': 'Other apps',
  'screens.offline-use-screen.storage-size-download': 'Download',
  'screens.offline-use-screen.storage-size-free': 'Free',
  'screens.offline-use-screen.storage-size-loading': 'Loading',
  'screens.offline-use-screen.downloaded-events-databases': '{{count}} Database: {{databasesIds}}',
  'screens.offline-use-screen.downloaded-events-databases_plural': '{{count}} Databases: {{databasesIds}}',

  'screens.offline-pending-uploads-screen.title': 'Uploads Queue',
  'screens.offline-pending-uploads-screen.description':
    'Forms in this queue will upload when a connection is established. Successful uploads will be cleared from the queue after 24 hours',
  'screens.offline-pending-uploads-screen.back': 'Settings',
  'screens.offline-pending-uploads-screen.no-pending-uploads': 'You’re all clear! There are no pending uploads.',
  'screens.offline-pending-uploads-screen.event-error-uploading': 'Error uploading. Tap to find out more',
  'screens.offline-pending-uploads-screen.event-error-permission':
    'Error uploading since you no longer have permission to access this form',
  'screens.offline-pending-uploads-screen.event-error-version':
    'Error uploading since there is a new version of the form available in QPX',
  'screens.offline-pending-uploads-screen.synced': 'Synced {{date}} at {{time}}',
  'screens.offline-pending-uploads-screen.last-entered': 'Entered {{date}} at {{time}}',
  'screens.offline-pending-uploads-screen.last-updated': 'Updated {{date}} at {{time}}',
  'screens.offline-pending-uploads-screen.offline-group-entry-edit-title': 'Feature Unavaiable',
  'screens.offline-pending-uploads-screen.offline-group-entry-edit-description':
    'Editing offline group entries is currently unavailable.',
  'screens.offline-pending-uploads-screen.offline-awaiting-sync-event-popup-title': 'Awaiting Sync',
  'screens.offline-pending-uploads-screen.offline-awaiting-sync-event-popup-description':
    'Please wait for the event to be synced before editing.',
  'screens.offline-pending-uploads-screen.offline-synced-event-popup-title': 'Already Synced',
  'screens.offline-pending-uploads-screen.offline-synced-event-popup-description':
    'Offline events which have already been syned may only be viewed while online.',
  'screens.offline-pending-uploads-screen.event-error-uploading-popup-title': 'Error Uploading Data',
  'screens.offline-pending-uploads-screen.event-error-uploading-popup-text-generic':
    'There was an issue saving this form.',
  'screens.offline-pending-uploads-screen.event-error-uploading-popup-text-permission':
    'You no longer have permission to access this form.',
  'screens.offline-pending-uploads-screen.event-error-uploading-popup-text-version':
    '{{formName}} is not able to update since there is a new version in QPX.',
  'screens.offline-pending-uploads-screen.event-error-uploading-popup-text-affix':
    'Please discard the entry or retry submission again.',
  'screens.offline-pending-uploads-screen.popup-ok': 'Ok',
  'screens.offline-pending-uploads-screen.event-error-uploading-popup-retry': 'Retry upload',
  'screens.offline-pending-uploads-screen.event-error-uploading-popup-discard': 'Delete entry',
  'screens.offline-pending-uploads-screen.maybe-saved': 'May be saved already. Tap to decide',
  'screens.offline-pending-uploads-screen.held-back': 'An entry could not be sent',
  'screens.offline-pending-uploads-screen.held-back_plural': '{{count}} entries could not be sent',
  'screens.offline-pending-uploads-screen.open-entry': 'Open entry',
  'screens.offline-pending-uploads-screen.send-without-file': 'Send without this file',
  'screens.offline-pending-uploads-screen.may-be-corrected':
    'Nothing that was typed is lost. You can open the entry, correct it and save it again.',
  'screens.offline-pending-uploads-screen.may-be-read': 'You can still open the entry and read what was typed.',

  'components.offline-status-bar.offline': 'Offline',
  'components.offline-status-bar.online': 'Back online',
  'components.offline-status-bar.connecting': 'Connecting',
  'components.offline-status-bar.signed-out': 'Not signed in to the server. Sign in',
  'screens.offline-use-screen.download': 'Download',
  'screens.offline-use-screen.delete-all': 'Delete all downloads',
  'screens.offline-use-screen.download-all': 'Download all',
  'screens.offline-use-screen.download-failed': 'This form could not be downloaded. Please try again.',
} as const
