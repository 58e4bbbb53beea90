import type { SharedValue } from 'react-native-reanimated'

export interface Keyboard {
  /** Told the height of the keyboard once it has come, and 0 once it has gone. */
  onChange(listener: (height: number) => void): () => void
}

/** How high the keyboard will stand when it has come to rest; 0 while there is none. */
export type UseComingKeyboard = () => SharedValue<number>
