import { useCallback, useState } from 'react'

import { ToastieModal } from '@/components'

/** A notice at the lower edge of the screen, to be drawn beside its frame, and the way to show one. */
export function useNotice(duration?: number) {
  const [{ title, type }, setText] = useState<{ title: string; type: 'success' | 'error' }>({
    title: '',
    type: 'error',
  })
  const [isVisible, setIsVisible] = useState(false)
  const show = useCallback((newTitle: string, newType: 'success' | 'error' = 'error') => {
    setText({ title: newTitle, type: newType })
    setIsVisible(true)
  }, [])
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
  return { notice, show }
}
