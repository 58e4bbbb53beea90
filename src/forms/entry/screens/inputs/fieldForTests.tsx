import { NavigationContainer } from '@react-navigation/native'
import { render } from '@testing-library/react-native'
import { GestureHandlerRootView } from 'react-native-gesture-handler'

import type { CellCoords } from '@/forms/engine'
import { openViewModel } from '@/forms/engine/viewModel/formForTests'

import { FormState, FormStateContext } from '../../values'
import { Field } from '../form/Field'

type FieldDefinition = Parameters<typeof openViewModel>[0][number]

/** One field of a form, as a user finds it, or a cell. A form that is given holds what was entered before. */
export async function openField(
  definition: Omit<FieldDefinition, 'name'>,
  value: string | number | null = null,
  isPreview = false,
  form = new FormState({ __startTime: 0, __finishTime: 0, Field: value }),
  coords?: CellCoords,
) {
  const viewModel = openViewModel([{ name: 'Field', ...definition }])
  const [field] = viewModel.selectedForm.formFields
  if (!field) throw new Error('No field')
  await render(
    <GestureHandlerRootView>
      <FormStateContext value={form}>
        <Field coords={coords} field={field} readOnly={isPreview} />
      </FormStateContext>
    </GestureHandlerRootView>,
    { wrapper: NavigationContainer },
  )
  return form
}
