/*
 * Gives the components below it a calculations store, and runs the hidden web page in which the
 * formulas are worked out. One EnginePage links the two: the store puts its requests to it, and
 * the page that CalculationsHelper mounts attaches to it and sends back the answers. The offline
 * queue is given the same store, so entries waiting there are calculated by the same engine.
 */
import { observer } from 'mobx-react-lite'
import { type PropsWithChildren, useState } from 'react'

import { IS_DEV_MODE } from '@/config'
import { useUploadManager } from '@/files'
import { useOffline, useOfflineForms, useOfflineQueue } from '@/offline'
import { ScriptWebView } from '@/platform/web-view'
import { useAccounts, useUser } from '@/session'
import { createHolder } from '@/state'

import { useForms } from '../lists'
import { recalculate } from '../open/recalculate'
import { CalculationsStore } from './CalculationsStore'
import { EnginePage } from './EnginePage'

const [CalculationsHolder, useCalculations] = createHolder({
  outside: new CalculationsStore(null),
  useParts: ({ engine }: { engine: EnginePage }) => ({
    engine,
    accounts: useAccounts(),
    forms: useForms(),
    offline: useOffline(),
    offlineForms: useOfflineForms(),
    queue: useOfflineQueue(),
    uploads: useUploadManager(),
    user: useUser(),
  }),
  create: (parts) => new CalculationsStore(parts),
  start: (runner, sources) =>
    sources.queue.calculateWith((event, schema) => recalculate(event, schema, sources, runner)),
})

export { useCalculations }

export const CalculationsProvider = ({ children }: PropsWithChildren) => {
  // The initializer runs once, so the store and the web view keep sharing one engine across
  // renders.
  const [engine] = useState(() => new EnginePage())
  return (
    <CalculationsHolder engine={engine}>
      {children}
      <CalculationsHelper engine={engine} />
    </CalculationsHolder>
  )
}

/**
 * An empty page that stays hidden for as long as the app runs. It comes with the first user: nobody fills in a form before,
 * and a phone takes long to start its first page.
 */
const CalculationsHelper = observer(({ engine }: { engine: EnginePage }) => {
  const { user } = useUser()
  const [isNeeded, setIsNeeded] = useState(false)
  // It is never set back, so the page outlives a sign-out. The condition keeps this update during
  // rendering from repeating.
  if (user && !isNeeded) setIsNeeded(true)
  if (!isNeeded) return null
  // A changed pageNumber makes React drop the web view and mount a new one, which attaches and
  // loads afresh.
  return (
    <ScriptWebView
      key={engine.pageNumber}
      ref={engine.attach}
      html=""
      isInspectable={IS_DEV_MODE}
      onLoad={engine.start}
      onMessage={engine.receive}
      onProcessEnd={engine.replace}
    />
  )
})
