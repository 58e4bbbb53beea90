export interface LocalNotification {
  title: string
  body: string
  /** The rest is Android's. */
  channelId: string
  color: string
}

/** Notifications that the app itself shows, and the count on its icon. */
export interface Notifications {
  /** Android shows a notification, a server's as well, only if there is a channel for it. Elsewhere this does nothing. */
  createChannel(channel: { id: string; name: string }): Promise<void>
  /** Also takes away all notifications that are shown, on phones without channels, too. */
  removeChannel(id: string): Promise<void>
  /** Gives the notification's id. */
  show(notification: LocalNotification): Promise<string>
  cancel(id: string): Promise<void>
  /** Android counts what it shows by itself: there, this and the next one do nothing. */
  setBadgeCount(count: number): Promise<void>
  /** Adds one, also when several calls run at once. */
  increaseBadgeCount(): Promise<void>
  /** Presses and the like while the app is in the background. Registered once, before the root component. */
  onBackgroundEvent(handler: (notificationId: string) => void): void
}
