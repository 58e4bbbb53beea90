import type { ScreenRegistry } from '@/navigation'

import { FormListScreen } from './FormListScreen'
import { FormViewScreen } from './FormViewScreen'

export const FormScreens: ScreenRegistry<'FormList' | 'FormView'> = {
  FormList: FormListScreen,
  FormView: FormViewScreen,
}

export { FormListScreen }

/** For the gallery. */
export { DurationInput } from './inputs/DurationInput'
export { Slider } from './inputs/slider/Slider'
