import type { OfflineQueueEntry } from './records'

/** Made without a connection. */
export const waitingEntry: OfflineQueueEntry = {
  id: 1,
  data: '{}',
  isEmbeddedEvent: false,
  embeddedEventIds: [],
  formSchema: '{}',
  formId: 5,
  formName: 'Wellness',
  formIcon: '',
  formNameTranslationKey: { key: 'form.wellness', default: 'Wellness' },
  isGroupEntry: false,
  groupUserIds: [],
  created: 1,
  updated: 1,
  synced: false,
}
