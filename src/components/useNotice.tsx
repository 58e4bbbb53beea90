import { useCallback, useState } from 'react'

import { ToastieModal } from './ToastieModal'

interface Notice {
  title: string
  type: 'success' | 'error'
  duration?: number | undefined
}

/**
 * A notice at the lower edge of the screen, to be drawn beside its frame, and the way to show one. It takes the place of
 * the one before, and stays until it's closed unless a duration is given for it or for all.
 */
export function useNotice(usualDuration?: number) {
  const [content, setContent] = useState<Notice>({ title: '', type: 'error' })
  const [isVisible, setIsVisible] = useState(false)

  const show = useCallback(
    (title: string, type: Notice['type'] = 'error', duration = usualDuration) => {
      setContent({ duration, title, type })
      setIsVisible(true)
    },
    [usualDuration],
  )
  const hide = () => setIsVisible(false)
  const notice = <ToastieModal dismissable setVisible={setIsVisible} visible={isVisible} {...content} />
  return { hide, notice, show }
}
