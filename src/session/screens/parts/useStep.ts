/*
 * Wraps each step so that its failure is logged and shown. The step is awaited through
 * `whileWanted`, so one that was given up tells nothing when it fails later.
 */
import { logFailure } from '@/api'
import { useNotice } from '@/components'

import { useBusyStep } from './useBusyStep'

/** As `useBusyStep`, and what goes wrong is told by a notice. */
export function useStep(noticeDuration?: number) {
  const { giveUp, isBusy, run, whileWanted } = useBusyStep()
  const { hide, notice, show, showFailure } = useNotice(noticeDuration)
  const runOrTell = (step: () => Promise<unknown>) =>
    run(async () => {
      // What the last try left on the screen goes before the new one starts.
      hide()
      try {
        await whileWanted(step())
      } catch (error) {
        logFailure('[AUTH]', error)
        showFailure(error)
      }
    })
  return { giveUp, isBusy, notice, run: runOrTell, show, whileWanted }
}
