export interface Clipboard {
  write(text: string): Promise<void>
  read(): Promise<string>
  hasText(): Promise<boolean>
  onChange(listener: () => void): () => void
}
