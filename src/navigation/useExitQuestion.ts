import { type NavigationAction, useRoute } from '@react-navigation/native'
import { useEffect, useState } from 'react'

import { unsavedWork } from './unsavedWork'
import { useAppNavigation } from './useAppNavigation'

/**
 * Nothing takes changed work off the screen without a question, be it the back button or a link. Gives whether the
 * user is being asked, and what their answers do.
 */
export function useExitQuestion(isChanged: boolean) {
  const navigation = useAppNavigation()
  const { key } = useRoute()
  const [exit, setExit] = useState<NavigationAction | null>(null)

  useEffect(() => (isChanged ? unsavedWork.hold(key) : undefined), [isChanged, key])

  // A swipe back asks nothing.
  useEffect(() => navigation.setOptions({ gestureEnabled: !isChanged }), [isChanged, navigation])

  useEffect(
    () =>
      navigation.addListener('beforeRemove', (event) => {
        const { action } = event.data
        // The stack begins anew for somebody else, who must see nothing of this.
        if (!isChanged || action.type === 'RESET') return
        event.preventDefault()
        if (navigation.isFocused()) {
          setExit(action)
          return
        }
        // What stood above it is done, and the user comes back to what they had begun.
        const state = navigation.getState()
        const index = state.routes.findIndex((route) => route.key === key)
        navigation.reset({ ...state, index, routes: state.routes.slice(0, index + 1) })
      }),
    [isChanged, key, navigation],
  )

  return {
    isAsked: exit !== null,
    stay: () => {
      setExit(null)
      unsavedWork.takeNext()
    },
    leave() {
      setExit(null)
      // With the work it would be forgotten.
      const next = unsavedWork.takeNext()
      if (exit) navigation.dispatch(exit)
      next?.()
    },
  }
}
