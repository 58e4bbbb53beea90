export interface Clipboard {
  write(text: string): Promise<void>
  /** For a text that opens something: the system shows it nowhere, keeps it on this device and forgets it after a while. */
  writeSecret(text: string): Promise<void>
  read(): Promise<string>
  hasText(): Promise<boolean>
  onChange(listener: () => void): () => void
}
