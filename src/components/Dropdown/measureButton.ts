import type { ComponentRef } from 'react'
import type { View } from 'react-native'

type Tell = (width: number, height: number, pageX: number, pageY: number) => void

/** Tells where a button stands in the window. */
export const measureButton = (button: ComponentRef<typeof View> | null, tell: Tell) =>
  button?.measureInWindow((pageX, pageY, width, height) => tell(width, height, pageX, pageY))
