/*
 * Maps the route names of the form screens to their components, and passes on parts for use
 * elsewhere.
 */
import type { ScreenRegistry } from '@/navigation'

import { FormListScreen } from './FormListScreen'
import { FormViewScreen } from './FormViewScreen'

/**
 * `satisfies` checks the entries against the registry and still keeps the exact route names in the
 * type.
 */
export const FormScreens = {
  FormList: () => FormListScreen,
  FormView: () => FormViewScreen,
} satisfies ScreenRegistry

export { ExpectedEntries } from './ExpectedEntries'
export { FormListScreen }

/** For the gallery. */
export { OpenForm } from '../open/OpenForm'
export { Form } from './form/Form'
export { FormRendererContext, FormRendererProvider } from './form/FormRendererProvider'
export { useUnfinished } from './form/useUnfinished'
export { DurationInput } from './inputs/DurationInput'
export { Slider } from './inputs/slider/Slider'
