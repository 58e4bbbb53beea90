import { createContext, useContext } from 'react'

import { type Lifecycle, lifecycle } from '@/platform/lifecycle'

/** Android gives a press of the back button to the topmost window. The app's own handlers hear nothing of it. */
export const BackButtonContext = createContext<Pick<Lifecycle, 'onHardwareBack'>>(lifecycle)

/** Tells of the presses that reach what stands here, in a window or in a screen. */
export const useBackButton = () => useContext(BackButtonContext)
