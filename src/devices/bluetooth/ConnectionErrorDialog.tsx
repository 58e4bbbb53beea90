/*
 * Shows the manager's connection error as a modal, and renders nothing while there is none. The
 * error carries the device itself, so the dialog words its text and its button by that device's
 * present state.
 */
import { observer } from 'mobx-react-lite'

import { Button, Modal } from '@/components'
import { useTranslation } from '@/i18n'

import { useBleManager } from './BleProvider'

/** Tells on any screen that a device can't be reached. */
export const ConnectionErrorDialog = observer(() => {
  const { t } = useTranslation()
  const manager = useBleManager()
  if (!manager.connectionError) return null
  const { device, title } = manager.connectionError
  const close = () => manager.closeConnectionError()
  // During an attempt the reconnect button is locked, so a second press can't ask for another one.
  // Closing stays possible.
  const isConnecting = device.state === 'connecting'
  return (
    <Modal
      isVisible
      description={t(
        device.isScale ? 'screens.bluetooth.scale-connection-error' : 'screens.bluetooth.device-connection-error',
      )}
      handleClose={close}
      title={t(title)}
    >
      <Button disabled={isConnecting} onPress={() => void manager.reconnect()}>
        {t(isConnecting ? 'screens.bluetooth.connecting' : 'screens.bluetooth.reconnect')}
      </Button>
      <Button type="outline" onPress={close}>
        {t('screens.bluetooth.close')}
      </Button>
    </Modal>
  )
})
