import { useCallback, useState } from 'react'

import { isForNobody } from '@/api'
import { useTranslation } from '@/i18n'
import { dialogs } from '@/platform/dialogs'
import { getTranslatedErrorMessage } from '@/session'

import { ToastieModal } from './ToastieModal'
import { useWayOn } from './useWayOn'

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

  const { t } = useTranslation()
  const findWayOn = useWayOn()
  /** Says what failed, and why. Where another try would fail as well, a dialog leads on. */
  const showFailure = useCallback(
    (failure: unknown, what = '') => {
      if (isForNobody(failure)) return undefined
      const text = `${what} ${getTranslatedErrorMessage(failure)}`.trim()
      const wayOn = findWayOn(failure)
      if (!wayOn) return show(text)
      return dialogs.alert(t('errors.title'), text, [wayOn, { text: t('screens.login.cancel'), style: 'cancel' }])
    },
    [findWayOn, show, t],
  )

  const notice = <ToastieModal dismissable setVisible={setIsVisible} visible={isVisible} {...content} />
  return { hide, notice, show, showFailure }
}
