import { createContext, useContext } from 'react'

import { FormState } from './FormState'

/** Outside a form, as in the gallery, an input keeps what is typed in a state that nobody reads. */
export const FormStateContext = createContext(new FormState({ __startTime: 0, __finishTime: 0 }))

export const useFormState = () => useContext(FormStateContext)
