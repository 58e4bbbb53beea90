import { useEffect, useState } from 'react'
import { Image, StyleSheet, View } from 'react-native'
import { FullWindowOverlay } from 'react-native-screens'

import logo from '@/assets/kl_logo.png'
import { Window } from '@/platform/window'
import { AppConfig } from '@/config'
import { device } from '@/platform/device'
import { lifecycle } from '@/platform/lifecycle'

/** Hides what the app shows while it isn't in the foreground, from the app switcher above all. */
export const SplashScreen = () => {
  const [isShown, setIsShown] = useState(false)
  useEffect(() => lifecycle.onStateChange((state) => setIsShown(state !== 'active')), [])
  // Android draws this only when the app is back. There the window itself stays out of the switcher.
  if (!isShown || device.platform === 'android') return null

  const cover = (
    <View style={styles.cover}>
      <Image accessibilityLabel={AppConfig.displayName} resizeMode="contain" source={logo} style={styles.logo} />
    </View>
  )
  // Where a dialog is open, iOS doesn't open a second modal.
  if (device.platform === 'ios') return <FullWindowOverlay>{cover}</FullWindowOverlay>
  return <Window animationType="none">{cover}</Window>
}

const styles = StyleSheet.create({
  cover: { alignItems: 'center', backgroundColor: '#000000', flex: 1, justifyContent: 'center' },
  logo: { height: 112, width: 224 },
})
