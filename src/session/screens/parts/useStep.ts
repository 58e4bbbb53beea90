import { logFailure } from '@/api'
import { useNotice } from '@/components'

import { getTranslatedErrorMessage } from '../../errorTexts'
import { useBusyStep } from './useBusyStep'

/** As `useBusyStep`, and what goes wrong is told by a notice. */
export function useStep(noticeDuration?: number) {
  const { isBusy, run } = useBusyStep()
  const { hide, notice, show } = useNotice(noticeDuration)
  const runOrTell = (step: () => Promise<unknown>) =>
    run(async () => {
      hide()
      try {
        await step()
      } catch (error) {
        logFailure('[AUTH]', error)
        show(getTranslatedErrorMessage(error))
      }
    })
  return { isBusy, notice, run: runOrTell, show }
}
