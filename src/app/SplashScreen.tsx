import { useEffect, useState } from 'react'
import { Image, Modal, StyleSheet, View } from 'react-native'

import logo from '@/assets/kl_logo.png'
import { lifecycle } from '@/platform/lifecycle'

/** Hides what the app shows while it isn't in the foreground, from the app switcher above all. */
export const SplashScreen = () => {
  const [isShown, setIsShown] = useState(false)
  useEffect(() => lifecycle.onStateChange((state) => setIsShown(state !== 'active')), [])

  return (
    <Modal animationType="none" supportedOrientations={['portrait', 'landscape']} visible={isShown}>
      <View style={styles.cover}>
        <Image resizeMode="contain" source={logo} style={styles.logo} />
      </View>
    </Modal>
  )
}

const styles = StyleSheet.create({
  cover: { alignItems: 'center', backgroundColor: '#000000', flex: 1, justifyContent: 'center' },
  logo: { height: 112, width: 224 },
})
