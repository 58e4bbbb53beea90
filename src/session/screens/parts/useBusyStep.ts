import { useIsFocused } from '@react-navigation/native'
import { useEffect, useEffectEvent, useRef, useState } from 'react'

import type { WhileWanted } from '@/state'

import { useAuth } from '../../KelvoraAuthProvider'

/**
 * Runs one step of a sign-in at a time: a second press does nothing. However the step ends, the screen isn't busy any more.
 * Whoever leaves the screen, by whatever road, has given up what the step asks for.
 */
export function useBusyStep() {
  const { abandonSignIn } = useAuth()
  const isFocused = useIsFocused()
  const [isBusy, setIsBusy] = useState(false)
  const running = useRef<object | null>(null)

  const end = () => {
    running.current = null
    setIsBusy(false)
  }

  /** Nobody waits for the step any more. A server that lets somebody in by it changes nothing here. */
  const giveUp = () => {
    if (running.current) abandonSignIn()
    end()
  }
  const leave = useEffectEvent(giveUp)
  useEffect(() => (isFocused ? () => leave() : undefined), [isFocused])

  const run = async (step: () => Promise<unknown>) => {
    if (running.current) return
    const started = {}
    running.current = started
    setIsBusy(true)
    try {
      await step()
    } finally {
      if (running.current === started) end()
    }
  }

  const whileWanted: WhileWanted = (answer) => {
    const started = running.current
    // A step may have been given up before it gets here.
    const isWanted = () => started !== null && running.current === started
    return new Promise((resolve, reject) => {
      answer.then(
        (value) => isWanted() && resolve(value),
        (error: unknown) => isWanted() && reject(error),
      )
    })
  }

  return { giveUp, isBusy, run, whileWanted }
}
