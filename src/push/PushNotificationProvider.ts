/*
 * Hands createHolder one ready PushStore and a function that makes more.
 */
import { createHolder } from '@/state'

import { PushStore } from './PushStore'

export const [PushNotificationProvider, usePushNotification] = createHolder({
  outside: new PushStore(),
  create: () => new PushStore(),
})
