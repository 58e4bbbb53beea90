/*
 * Imitates a phone's notifications in memory: those on the screen sit in a map by id, the badge
 * and the channels in one shared object. A channel has to be created before `show`, or nothing
 * appears.
 */
import type { LocalNotification, Notifications } from './contract'

export * from './contract'

/** On the screen now, by id. */
export const shownNotifications = new Map<string, LocalNotification>()
export const notificationState = { badge: 0, channels: new Set<string>() }

let nextId = 1
/**
 * Does nothing until a handler is registered; a later one replaces it.
 */
let backgroundHandler: (id: string) => void = () => {}

export const notifications: Notifications = {
  async createChannel({ id }) {
    notificationState.channels.add(id)
  },
  async removeChannel(id) {
    notificationState.channels.delete(id)
    // Clears everything, whichever channel it was shown through.
    shownNotifications.clear()
  },
  async show(notification) {
    const id = String(nextId)
    nextId += 1
    // Without its channel the notification is dropped, but the caller still gets an id.
    if (notificationState.channels.has(notification.channelId)) shownNotifications.set(id, notification)
    return id
  },
  async cancel(id) {
    shownNotifications.delete(id)
  },
  async setBadgeCount(count) {
    notificationState.badge = count
  },
  async increaseBadgeCount() {
    notificationState.badge += 1
  },
  onBackgroundEvent(handler) {
    backgroundHandler = handler
  },
}

export const pressInBackground = (id: string) => backgroundHandler(id)
