import type { FormSchema, FormSummary } from '@/api'
import { klFormToSimpleJSON } from '@/forms/engine'
import type { OfflineForm } from '@/storage'

type Copy = ReturnType<typeof readWhole>

const read = new WeakMap<OfflineForm, Copy>()

/** What lists and other forms have to know of a copy. Reads the whole form, once. */
export function readCopy(form: OfflineForm): Copy {
  const copy = read.get(form) ?? readWhole(form)
  read.set(form, copy)
  return copy
}

function readWhole({ id, name, schema }: OfflineForm) {
  const definition: FormSchema = JSON.parse(schema)
  const { mainCategory, properties } = definition
  const summary: FormSummary = {
    id,
    name,
    isReadOnly: false,
    ...(properties?.['form-plural'] && { namePlural: properties['form-plural'] }),
    ...(mainCategory && { mainCategory }),
    ...(properties?.['category-icon'] && { categoryIcon: properties['category-icon'] }),
  }
  return { summary, ...readLinks(definition) }
}

export function readLinks(schema: FormSchema) {
  const { linkedEntryOnly, sections } = klFormToSimpleJSON(schema)
  const linking = sections.flatMap(({ fields }) => fields).filter(({ isEmbeddedEvent }) => isEmbeddedEvent)
  return {
    /** Its entries are added in those of other forms. No list offers it. */
    isForLinksOnly: linkedEntryOnly,
    /** The forms whose entries are added in those of this one. */
    linkedFormIds: [...new Set(linking.flatMap(({ formId }) => formId ?? []))],
  }
}
