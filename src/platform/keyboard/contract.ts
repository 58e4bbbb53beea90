import type { SharedValue } from 'react-native-reanimated'

/** How high the keyboard will stand when it has come to rest; 0 while there is none. */
export type UseComingKeyboard = () => SharedValue<number>
