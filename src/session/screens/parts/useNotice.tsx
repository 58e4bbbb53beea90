import { useCallback, useState } from 'react'

import { ToastieModal } from '@/components'

type NoticeType = 'success' | 'error'

/**
 * A notice at the lower edge of the screen, to be drawn beside its frame, and the way to show one. It takes the place of
 * the one before, and stays until it's closed unless a duration is given for it or for all.
 */
export function useNotice(usualDuration?: number) {
  const [{ duration, title, type }, setText] = useState<{
    duration?: number | undefined
    title: string
    type: NoticeType
  }>({ title: '', type: 'error' })
  const [isVisible, setIsVisible] = useState(false)
  const show = useCallback(
    (newTitle: string, newType: NoticeType = 'error', newDuration = usualDuration) => {
      setText({ duration: newDuration, title: newTitle, type: newType })
      setIsVisible(true)
    },
    [usualDuration],
  )
  const hide = useCallback(() => setIsVisible(false), [])
  const notice = (
    <ToastieModal
      dismissable
      duration={duration}
      setVisible={setIsVisible}
      title={title}
      type={type}
      visible={isVisible}
    />
  )
  return { hide, notice, show }
}
