import { compareStructural } from 'mobx'

import { inTime, logFailure, PATIENCE } from '@/api'
import { type FormViewModel, klFormToSimpleJSON } from '@/forms/engine'

import { findSchema } from './findSchema'
import type { FormRequest, FormSources } from './formRequest'
import { isKeptHere } from './isKeptHere'

/**
 * Whether the organisation has changed the form since it was opened. Never rejects: a form that can't be had counts as it was.
 * An entry that is kept here is compared with its form before it's sent.
 */
export async function hasFormChanged(
  viewModel: FormViewModel,
  { formId, formType }: FormRequest,
  sources: FormSources,
) {
  if (sources.offline.isOfflineMode || isKeptHere(viewModel, sources.offline)) return false
  try {
    const schema = await inTime(findSchema(sources, formType, formId), PATIENCE, 'the server')
    if (!schema) return false
    return !compareStructural(klFormToSimpleJSON(schema), klFormToSimpleJSON(viewModel.rawFormOriginalSchema))
  } catch (error) {
    logFailure('Whether a form has changed', error)
    return false
  }
}
