/*
 * Collects the phone's facts from Expo and React Native into one object, made when the module
 * loads. The fields are read once at that moment, while the getter and the methods here ask the
 * system at each use. Languages, country and clock come from the base class.
 */
import * as Application from 'expo-application'
import * as Device from 'expo-device'
import { PixelRatio, Platform } from 'react-native'

import type { DeviceFacts } from './contract'
import { LocaleFacts } from './localeFacts'

export * from './contract'

const isAndroid = Platform.OS === 'android'

class Phone extends LocaleFacts implements DeviceFacts {
  readonly platform = isAndroid ? 'android' : 'ios'
  readonly apiLevel = isAndroid ? (Device.platformApiLevel ?? 0) : 0
  readonly isTablet = Device.deviceType === Device.DeviceType.TABLET
  readonly bundleId = Application.applicationId ?? ''
  readonly appName = Application.applicationName ?? ''
  readonly version = Application.nativeApplicationVersion ?? ''
  readonly buildNumber = Application.nativeBuildVersion ?? ''
  readonly deviceName = Device.deviceName ?? Device.modelName ?? ''

  /**
   * A getter, since the user can change the text size while the app runs.
   */
  get fontScale() {
    return PixelRatio.getFontScale()
  }

  isRooted() {
    return Device.isRootedExperimentalAsync()
  }

  async installedAt() {
    return (await Application.getInstallationTimeAsync()).getTime()
  }

  /**
   * Callers get a text that isn't empty or a rejection, after which they can ask again later.
   */
  async uniqueId() {
    const id = isAndroid ? Application.getAndroidId() : await Application.getIosIdForVendorAsync()
    // iOS has none between a restart and the first unlocking.
    if (!id) throw new Error('The device gives no identifier yet')
    return id
  }
}

export const device: DeviceFacts = new Phone()
