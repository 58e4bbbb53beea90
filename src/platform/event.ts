/** What the listeners of a pretended facility hang on: its owner fires it as the system would. */
export function createEvent<Value = void>() {
  let listeners: readonly ((value: Value) => void)[] = []
  return {
    subscribe: (listener: (value: Value) => void) => {
      listeners = [...listeners, listener]
      return () => {
        listeners = listeners.filter((known) => known !== listener)
      }
    },
    /** For those who listen now, whatever they change meanwhile. */
    fire: (value: Value) => {
      for (const listener of listeners) listener(value)
    },
    /** Those who listened have ended. */
    forget: () => {
      listeners = []
    },
  }
}
