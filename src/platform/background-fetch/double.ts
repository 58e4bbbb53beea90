/*
 * Plays the system's scheduler: `configure` keeps the handlers, a test calls them through
 * `scheduler`, and the ids of finished tasks pile up there. Before `configure`, `fetch` and
 * `timeOut` do nothing.
 */
import type { BackgroundFetch, FetchHandlers } from './contract'

export * from './contract'

let handlers: FetchHandlers | undefined

/** What the system knows of the app's tasks. */
export const scheduler = {
  finished: [] as string[],
  status: 'available' as Awaited<ReturnType<BackgroundFetch['status']>>,
  fetch: (taskId: string) => handlers?.onFetch(taskId),
  timeOut: (taskId: string) => handlers?.onTimeout(taskId),
}

export const backgroundFetch: BackgroundFetch = {
  async configure(given) {
    handlers = given
  },
  finish: (taskId) => void scheduler.finished.push(taskId),
  status: async () => scheduler.status,
}
