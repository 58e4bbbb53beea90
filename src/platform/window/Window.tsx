import { useState } from 'react'
import { Modal } from 'react-native'

import { BackPresses } from '../lifecycle/BackPresses'
import { BackButtonContext } from './backButton'
import type { WindowProps } from './contract'

/** Whoever takes the back button inside it is asked before its `onRequestClose`. */
export const Window = ({ onRequestClose, children, ...props }: WindowProps) => {
  const [backPresses] = useState(() => new BackPresses())
  return (
    <Modal {...props} onRequestClose={(event) => void (backPresses.press() || onRequestClose?.(event))}>
      <BackButtonContext value={backPresses}>{children}</BackButtonContext>
    </Modal>
  )
}
