import { observer } from 'mobx-react-lite'
import { useRef } from 'react'

import { Toggle } from '@/components'
import { useBleManager } from '@/devices'
import { useTranslation } from '@/i18n'
import { useSettings } from '@/settings'

/** The radio moves slowly: presses in a row count as one. */
const PAUSE = 500

/** Shows what the phone's radio does. It moves only once that has started or stopped. */
export const BluetoothSwitch = observer(() => {
  const { t } = useTranslation()
  const manager = useBleManager()
  const { setSetting } = useSettings()
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const isOn = manager.bleManagerIsStarted && manager.bluetoothEnabled

  const toggle = () => {
    if (isOn) {
      manager.endBleManager()
      setSetting('bluetoothEnabled', false)
    } else {
      void manager.initBleManager()
    }
  }
  const toggleSoon = () => {
    clearTimeout(timer.current)
    timer.current = setTimeout(toggle, PAUSE)
  }
  return <Toggle enabled={isOn} title={t('screens.bluetooth.enable-bluetooth')} onPress={toggleSoon} />
})
