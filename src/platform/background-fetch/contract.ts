export interface FetchHandlers {
  /** Whatever happens, the task has to be finished; otherwise the system calls the app less and less. */
  onFetch: (taskId: string) => void
  /** The task has run for too long, and has to be finished at once. */
  onTimeout: (taskId: string) => void
}

/**
 * Wakes the app now and then while it is in the background, every 15 minutes at most. Only iPhones do: what it is for
 * comes from their health store.
 */
export interface BackgroundFetch {
  /** Once, as long as the app runs. */
  configure(handlers: FetchHandlers): Promise<void>
  finish(taskId: string): void
  status(): Promise<'available' | 'restricted' | 'denied'>
}
