import { type FormSchema, type FormType, withNumbers } from '@/api'

import type { FormSources } from './formRequest'

/** A form's definition: the server's, or the device's copy without a connection. */
export async function findSchema({ offline, offlineForms, forms }: FormSources, type: FormType, id: number) {
  if (!offline.isOfflineMode) return forms.getFormById(type, id)
  const copy = offlineForms.getOfflineForm(id)
  const schema: FormSchema | null = copy && withNumbers(JSON.parse(copy.schema))
  return schema
}
