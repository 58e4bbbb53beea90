import { readList, readRecord, readText, readTexts } from '../src/api/shapes.ts'

/** A field of a form, as formulas know it. */
export interface Field {
  readonly name: string
  readonly type: string
  readonly options: readonly string[]
  /** One for each option. */
  readonly scores: readonly string[]
  readonly properties: Readonly<Record<string, string | null | undefined>>
  /** Of a linked field, the form that its value comes from. */
  readonly formId: string | null
  /** Fields of one table have the same number; others have none. */
  readonly table: number | null
  /** The field whose value decides which group of the options is offered. */
  readonly decidedBy?: Field | undefined
}

/** A field as the server defines it. */
export type SchemaField = Partial<Omit<Field, 'type' | 'table' | 'formId' | 'decidedBy'>> & {
  formItemType?: string
  formId?: number | string | null
  multipleRecords?: boolean
}

/** As the server defines a form; the sections stand in the first child. */
export interface FormSchema {
  id?: number | string
  name?: string
  children?: { children?: { children?: ({ value?: SchemaField } | null)[] }[] }[]
}

/** In form order. A table is a run of neighbouring columns in one section. */
export function fieldsOf(schema: FormSchema): readonly Field[] {
  let table = 0
  const fields = childrenOf(readList(schema.children)[0]).flatMap((section) => {
    table += 1
    return childrenOf(section).flatMap((item): Field[] => {
      const value = readRecord<SchemaField>(readRecord<{ value: SchemaField }>(item).value)
      const isColumn = value.multipleRecords === true
      if (!isColumn) table += 1
      const [name, type] = [readText(value.name), readText(value.formItemType)]
      if (!name?.trim() || !type) return []
      const properties = Object.entries(readRecord<Record<string, unknown>>(value.properties))
      return [
        {
          name,
          type,
          options: readTexts(value.options) ?? [],
          scores: readTexts(value.scores) ?? [],
          properties: Object.fromEntries(properties.map(([key, setting]) => [key, readText(setting)])),
          formId: readText(value.formId),
          table: isColumn ? table : null,
        },
      ]
    })
  })
  return fields.map((field) => {
    const name = field.properties['conditional-option']
    return name ? Object.assign(field, { decidedBy: fields.find((other) => other.name === name) }) : field
  })
}

const childrenOf = (part: unknown) => readList(readRecord<{ children: unknown }>(part).children)
