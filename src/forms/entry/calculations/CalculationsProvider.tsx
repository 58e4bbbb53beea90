import { observer } from 'mobx-react-lite'
import { createContext, type PropsWithChildren, useContext, useState } from 'react'

import { IS_DEV_MODE } from '@/config'
import { useOffline } from '@/offline'
import { ScriptWebView } from '@/platform/web-view'
import { useAccounts, useUser } from '@/session'

import { CalculationsStore } from './CalculationsStore'
import { EnginePage } from './EnginePage'

const CalculationsContext = createContext(new CalculationsStore(null))

export const useCalculations = () => useContext(CalculationsContext)

export const CalculationsProvider = ({ children }: PropsWithChildren) => {
  const [user, accounts, offline] = [useUser(), useAccounts(), useOffline()]
  const [engine] = useState(() => new EnginePage())
  const [store] = useState(() => new CalculationsStore({ engine, user, accounts, offline }))
  return (
    <CalculationsContext value={store}>
      {children}
      <CalculationsHelper engine={engine} />
    </CalculationsContext>
  )
}

/** An empty page that stays hidden for as long as the app runs. */
const CalculationsHelper = observer(({ engine }: { engine: EnginePage }) => (
  <ScriptWebView
    key={engine.pageNumber}
    ref={engine.attach}
    html=""
    isInspectable={IS_DEV_MODE}
    onLoad={engine.start}
    onMessage={engine.receive}
    onProcessEnd={engine.replace}
  />
))
