import { reaction } from 'mobx'
import { useEffect } from 'react'

import { announce } from '@/components'
import { i18n } from '@/i18n'
import { useOffline } from '@/offline'

/** Says aloud what the bar on every screen shows of the connection, once, and that the bar has gone. */
export const SpokenConnection = () => {
  const offline = useOffline()
  useEffect(
    () =>
      reaction(
        () => offline.trouble,
        (trouble, before) => {
          // Whoever signs out has ended the trouble with a session, and not had the connection back.
          const isBack = before === 'offline' || offline.hasSession
          const news = trouble === 'signedOut' ? 'signed-out' : (trouble ?? 'online')
          if (trouble ?? isBack) announce(i18n.t(`components.offline-status-bar.${news}`))
        },
      ),
    [offline],
  )
  return null
}
