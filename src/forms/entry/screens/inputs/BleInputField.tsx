import { useIsFocused } from '@react-navigation/native'
import { computed, reaction } from 'mobx'
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useState } from 'react'

import { Button } from '@/components'
import { BleManagerState, getDeviceName, useBleManager } from '@/devices'
import { type Field, shownItems } from '@/forms/engine'
import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import { useAppNavigation } from '@/navigation'
import { useSettings } from '@/settings'
import { useTheme } from '@/theme'

import { asText, useFormState } from '../../values'
import { useFormRenderer } from '../form/FormRendererProvider'
import { BleConnectAlert } from './BleConnectAlert'
import type { FieldInputProps } from './contract'
import { TypedInput } from './TypedInput'

const readingOf = ({ properties }: Field) => properties['bluetooth-device-bluetooth-input'] ?? ''

/** What is known of the devices that could fill in a field. */
const findDevices = (manager: ReturnType<typeof useBleManager>, field: Field) => {
  const { deviceName } = getDeviceName(readingOf(field))
  const known = manager.getKnownDevicesByType(deviceName)
  return {
    isConnected: manager.getConnectedDevicesByType(deviceName).length > 0,
    isConnecting: known.some(({ state }) => state === 'connecting'),
    isKnown: known.length > 0,
  }
}

/** A field that a measuring device fills in. */
export const BleInputField = observer((input: FieldInputProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const kiosk = useKioskMode()
  const { bluetoothEnabled } = useSettings().settings.app
  const manager = useBleManager()
  const { bleManagerIsStarted: isStarted, bleManagerStatus: status } = manager

  const { isConnected, isConnecting, isKnown } = findDevices(manager, input.field)
  const isToldAbove = useIsToldAbove(input, isKnown)

  const findDevice = useEffectEvent(() => {
    if (isStarted && isKnown && !isConnected && !input.readOnly) manager.scanForDevices()
  })
  useEffect(() => findDevice(), [isStarted])

  const write = useWriting(input)
  const { isMeasuring, measure, noteTaken } = useMeasuring(input)
  useNewReadings(input, isMeasuring ? noteTaken : undefined)

  const empty = () => {
    // The same may be measured once more.
    manager.clearFieldOutput()
    write('')
  }

  const statusKey = () => {
    if (!bluetoothEnabled) return 'ble-setting-not-enabled'
    if (status === BleManagerState.PERMISSION_DENIED) return 'ble-permissions'
    if (status === BleManagerState.OFF) return 'ble-off'
    if (!isStarted) return 'loading'
    if (isConnected) return 'connected'
    if (!isKnown) return 'no-known'
    if (isConnecting) return 'connecting'
    return status === BleManagerState.SCANNING ? 'scanning' : 'not-connected'
  }

  return (
    <>
      <TypedInput
        readOnly
        input={input}
        inputStyle={applyStyle('text-grayscale-100 text-base md:text-xl')}
        placeholder={input.readOnly ? undefined : t(`screens.ble-input-field.${statusKey()}`)}
        // A bag on the scale may have been measured, and no device be near to measure again.
        {...(input.readOnly || !asText(input.value)
          ? { rightIcon: 'bluetooth' }
          : { keepsRightIcon: true, rightIcon: 'close-circle', rightIconOnPress: empty })}
      />
      {!input.readOnly && isConnected && !isMeasuring && (
        <Button style={applyStyle('mt-2')} type="outline" onPress={measure}>
          {t('screens.ble-input-field.measure-again')}
        </Button>
      )}
      {!input.readOnly && !isConnected && !isConnecting && !isToldAbove && (
        <BleConnectAlert
          isKnown={isKnown}
          // These settings may lie below the form as well, and the form must not be left for them.
          onPressSettings={() => kiosk.secureNavigation(navigation, () => navigation.push('Bluetooth'))}
        />
      )}
    </>
  )
})

/** Whether the alert of a field above, in the same section, says the same. */
function useIsToldAbove({ field, coords }: FieldInputProps, isKnown: boolean) {
  const { viewModel } = useFormRenderer()
  const form = useFormState()
  const manager = useBleManager()
  const { bluetoothEnabled } = useSettings().settings.app
  const section = viewModel?.selectedForm.sections.find(({ fields }) => fields.includes(field))
  if (coords || !viewModel || !section) return false

  const saysTheSame = (other: Field) => {
    if (!readingOf(other) || !other.isOpenToUser) return false
    const devices = findDevices(manager, other)
    return !devices.isConnected && !devices.isConnecting && (!bluetoothEnabled || devices.isKnown === isKnown)
  }
  const { isGroupEntry } = viewModel.params
  // Most changes of the form change nothing here.
  return computed(() => {
    const shown = shownItems(section, { values: form.values, isGroupEntry }).flatMap(({ fields }) => fields)
    return shown.slice(0, shown.indexOf(field)).some(saysTheSame)
  }).get()
}

/**
 * What stands there was measured earlier, and whoever is at the device now may be somebody else. So one that is merely near
 * fills in what is empty, and changes nothing until somebody asks for it. After a save it is an earlier value again, and once
 * the device has been silent: the next athlete steps on a scale while the one before still fills in the form. That one may
 * also still stand there when the next form opens, which waits until they have left.
 */
function useMeasuring({ coords, field, value }: FieldInputProps) {
  const { viewModel } = useFormRenderer()
  const manager = useBleManager()
  const stored = viewModel?.savedEvent ?? null
  const [measuredFor, setMeasuredFor] = useState<typeof stored>()
  const { isGroupEntry = false, userId = -1, userIds } = viewModel?.params ?? {}
  const athlete = (isGroupEntry && coords && userIds?.[coords.row]) || userId
  const { deviceName } = getDeviceName(readingOf(field))
  const devices = () => manager.getKnownDevicesByType(deviceName)

  const isMeasured = useEffectEvent(() => devices().some((device) => device.athlete === athlete))
  useEffect(() => reaction(isMeasured, (isSo) => isSo || setMeasuredFor(undefined)), [])

  const isFree = devices().every((device) => device.athlete === null || device.athlete === athlete)
  const measure = () => setMeasuredFor(stored)
  return {
    isMeasuring: measuredFor === stored || (isFree && !asText(value)),
    measure,
    noteTaken: () => {
      measure()
      for (const device of devices()) device.noteReading(athlete)
    },
  }
}

/** Devices repeat themselves until the reading is steady, so the form gets it after a pause. */
function useWriting({ path, onChange }: FieldInputProps) {
  const form = useFormState()
  return (text: string) => {
    form.keepTyped(path, text, () => onChange(text))
    form.endTyping(path)
  }
}

/**
 * Takes what is measured while somebody fills in the form. Another reading may be of another athlete: one from before, or one
 * for a form that lies on top of this one. One that comes during a save would leave a change that nobody has made.
 * Without `onTaken` none is wanted.
 */
function useNewReadings(input: FieldInputProps, onTaken?: () => void) {
  const { field, readOnly } = input
  const kind = readingOf(field)
  const write = useWriting(input)
  const manager = useBleManager()
  const { saving } = useFormRenderer()
  const isFilledIn = useIsFocused() && !readOnly && !saving?.isBusy && onTaken !== undefined

  const take = useEffectEvent((text: string) => {
    write(text)
    onTaken?.()
  })
  useEffect(() => {
    if (!isFilledIn) return undefined
    manager.clearFieldOutput()
    return reaction(
      () => manager.fieldOutput[kind],
      (text) => text && take(text),
    )
  }, [isFilledIn, kind, manager])
}
