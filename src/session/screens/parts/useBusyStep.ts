import { useRef, useState } from 'react'

/** Runs one step at a time: a second press does nothing. However the step ends, the screen isn't busy any more. */
export function useBusyStep() {
  const [isBusy, setIsBusy] = useState(false)
  const running = useRef<object | null>(null)

  /** Nobody waits for the step any more. What it has asked goes on. */
  const giveUp = () => {
    running.current = null
    setIsBusy(false)
  }

  const run = async (step: () => Promise<unknown>) => {
    if (running.current) return
    const started = {}
    running.current = started
    setIsBusy(true)
    try {
      await step()
    } finally {
      if (running.current === started) giveUp()
    }
  }

  /** The answer, as long as somebody waits for it: a step that was given up goes no further than this. */
  const whileWanted = <Answer>(answer: Promise<Answer>): Promise<Answer> => {
    const started = running.current
    return new Promise((resolve, reject) => {
      answer.then(
        (value) => running.current === started && resolve(value),
        (error: unknown) => running.current === started && reject(error),
      )
    })
  }

  return { giveUp, isBusy, run, whileWanted }
}
