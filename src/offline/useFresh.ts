import { useFocusEffect } from '@react-navigation/native'
import { reaction } from 'mobx'
import { useCallback, useEffect, useRef, useState } from 'react'

import { keepFresh } from '@/state'

import { useOffline } from './OfflineProvider'

/**
 * For a screen that shows what the server has said of now: `ask` is called when somebody looks at it again after a while,
 * and with each new day. Without a session that waits for one. A screen that nobody sees asks for nothing.
 */
export function useFresh(ask: () => void) {
  const offline = useOffline()
  const [look] = useState(() => ({ time: Date.now(), isDue: false }))
  const newest = useRef(ask)
  useEffect(() => {
    newest.current = ask
  })
  useFocusEffect(
    useCallback(() => {
      const askIfDue = () => {
        if (!look.isDue || !offline.hasSession) return
        look.isDue = false
        newest.current()
      }
      const stopLooking = keepFresh(() => {
        look.isDue = true
        askIfDue()
      }, look)
      const stopWaiting = reaction(() => offline.hasSession, askIfDue, { fireImmediately: true })
      return () => {
        stopLooking()
        stopWaiting()
      }
    }, [look, offline]),
  )
}
