import { useWindowDimensions } from 'react-native'

import { device } from '@/platform/device'

/** Of a window, for texts of the usual size. */
const LOW = 500

/** Hardly anything of a list would be in sight below all that can stand above it. */
export const useIsLow = () => useWindowDimensions().height / device.fontScale < LOW
