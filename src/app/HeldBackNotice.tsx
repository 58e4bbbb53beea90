/*
 * Shows a toast when the number of held-back entries grows for a signed-in user. A MobX reaction
 * carries the queue's length into React state, from which the toast takes its text and visibility;
 * its button closes it and opens the pending uploads through the kiosk's check.
 */
import { reaction } from 'mobx'
import { useEffect, useState } from 'react'
import { View } from 'react-native'

import { ToastieModal } from '@/components'
import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import { navigationRef } from '@/navigation'
import { useOfflineQueue } from '@/offline'
import { useAuth } from '@/session'
import { useTheme } from '@/theme'

const DURATION = 15_000

/** Says that entries which waited for the connection stay on this device until their user looks after them. */
export const HeldBackNotice = () => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const auth = useAuth()
  const kiosk = useKioskMode()
  const queue = useOfflineQueue()
  const [count, setCount] = useState(0)
  const [isVisible, setIsVisible] = useState(false)

  useEffect(
    () =>
      reaction(
        () => (auth.isSignedIn ? queue.heldBack.length : 0),
        (now, before = 0) => {
          // At 0 the last count stays, so the title doesn't change to 0 while the toast goes. Only
          // growth shows it: 2 to 3 does, 3 to 2 hides it. The first run has no earlier value and
          // compares with 0.
          if (now > 0) setCount(now)
          setIsVisible(now > before)
        },
        { fireImmediately: true },
      ),
    [auth, queue],
  )

  const view = () => {
    setIsVisible(false)
    kiosk.secureNavigation(navigationRef, () => navigationRef.navigate('OfflinePendingUploads'))
  }
  return (
    // The tabs stay free.
    <View pointerEvents="box-none" style={applyStyle('absolute inset-x-0 bottom-14')}>
      <ToastieModal
        dismissable
        buttons={[{ label: t('screens.offline-use-screen.view-uploads'), onPress: view }]}
        duration={DURATION}
        setVisible={setIsVisible}
        title={t('screens.offline-pending-uploads-screen.held-back', { count })}
        type="warning"
        visible={isVisible}
      />
    </View>
  )
}
