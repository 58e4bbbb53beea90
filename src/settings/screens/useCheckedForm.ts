import { reaction } from 'mobx'
import { useEffect, useState } from 'react'

import { FormState } from '@/forms/entry'

/** Nobody is told after every key that a word isn't whole yet. */
const PAUSE = 400

/**
 * A small form whose `errors` follow its values shortly after. Everything that is typed is in its values at once, so
 * nothing can be saved or left without it. Whoever saves checks it once more by `validateForm`.
 */
export function useCheckedForm<Values extends object>(
  initialValues: NoInfer<Values>,
  check: (values: Values) => Record<string, string>,
) {
  const [form] = useState(() => new FormState<Values>(initialValues, check))
  useEffect(
    () =>
      reaction(
        () => form.all,
        () => form.validateForm(),
        { delay: PAUSE },
      ),
    [form],
  )
  return form
}
