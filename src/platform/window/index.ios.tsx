import { createContext, useContext, useState } from 'react'
import { Modal } from 'react-native'

import type { WindowProps } from './contract'
import { useTurn } from './useTurn'
import { WindowQueue } from './WindowQueue'

export { useBackButton } from './backButton'
export type * from './contract'

const QueueContext = createContext(new WindowQueue())

export const Window = ({ visible = true, children, ...props }: WindowProps) => {
  const [isOccupied, setOccupied] = useState(false)
  const [queueInside] = useState(() => new WindowQueue(setOccupied))
  // Told to go while another window is open inside it, a window would stay, and send only that one away.
  const isWanted = visible || isOccupied
  const { isItsTurn, endTurn } = useTurn(useContext(QueueContext), isWanted)
  return (
    <Modal
      {...props}
      // The usual style takes the app's own views out of the screen, which stops their pages: nothing calculates.
      presentationStyle="overFullScreen"
      supportedOrientations={['portrait', 'landscape']}
      visible={isWanted && isItsTurn}
      onDismiss={endTurn}
    >
      <QueueContext value={queueInside}>{children}</QueueContext>
    </Modal>
  )
}
