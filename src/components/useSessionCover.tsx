import { useState } from 'react'
import { StyleSheet, View } from 'react-native'

import { SESSION_END } from '@/api'
import { hasSessionEnded } from '@/session'
import { useTheme } from '@/theme'

import { FailedFetch } from './FailedFetch'

/**
 * For a page that the server shows to its users alone: once the session has ended, the page can only say so. The cover has
 * the way to sign in. It needs to hear of each page that has loaded.
 */
export function useSessionCover(title: string) {
  const { applyStyle } = useTheme()
  const [isNeeded, setIsNeeded] = useState(false)
  return {
    onLoad: () => void hasSessionEnded().then(setIsNeeded),
    cover: isNeeded && (
      <View style={[StyleSheet.absoluteFill, applyStyle('justify-center bg-accent-900')]}>
        <FailedFetch failure={SESSION_END} title={title} onTryAgain={() => {}} />
      </View>
    ),
  }
}
