import { reloadAppAsync } from 'expo'

import { openStore } from '../key-value'

const RESTARTED = 'restarted'
const notes = () => openStore('restart')

export function restart() {
  notes().set(RESTARTED, 'true')
  void reloadAppAsync()
}

/** Whether the script was started anew within the running app, which still has what it was opened with. Says so once. */
export function takeRestart() {
  const isRestarted = notes().get(RESTARTED) !== undefined
  if (isRestarted) notes().remove(RESTARTED)
  return isRestarted
}
