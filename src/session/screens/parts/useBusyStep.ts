import { useRef, useState } from 'react'

/** Runs one step at a time: a second press does nothing. However the step ends, the screen isn't busy any more. */
export function useBusyStep() {
  const [isBusy, setIsBusy] = useState(false)
  const isRunning = useRef(false)
  const run = async (step: () => Promise<unknown>) => {
    if (isRunning.current) return
    isRunning.current = true
    setIsBusy(true)
    try {
      await step()
    } finally {
      isRunning.current = false
      setIsBusy(false)
    }
  }
  return { isBusy, run }
}
