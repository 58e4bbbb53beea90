export { registerBackgroundHandlers } from './messages'
export { NotificationsController } from './NotificationsController'
export { PushNotificationProvider, usePushNotification } from './PushNotificationProvider'
