/** Holds the screen on while something runs that the system would stop with it. */
export interface KeepAwake {
  start(): void
  end(): void
}
