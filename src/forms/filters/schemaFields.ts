import { type FormSchema, readList, readRecord, readText, readTexts } from '@/api'

import type { FilterableField } from './filterRows'

interface Item {
  value: unknown
}

/** The fields of a form as the server defines them, each name once. A report can show more of them than an open form. */
export function schemaFields({ children }: Pick<FormSchema, 'children'>): FilterableField[] {
  const [holder] = readList(children)
  const items = childrenOf(holder).flatMap(childrenOf)
  const fields = new Map<string, FilterableField>()
  for (const item of items) {
    const field = readRecord<FilterableField>(readRecord<Item>(item).value)
    const [name, formItemType] = [readText(field.name), readText(field.formItemType)]
    if (!name || !formItemType || fields.has(name)) continue
    fields.set(name, {
      name,
      formItemType,
      options: readTexts(field.options),
      properties: readRecord<Record<string, unknown>>(field.properties),
    })
  }
  return [...fields.values()]
}

const childrenOf = (holder: unknown) => readList(readRecord<FormSchema>(holder).children)
