/** A field of a form, as formulas know it. */
export interface Field {
  readonly name: string
  readonly type: string
  readonly options: readonly string[]
  /** One for each option. */
  readonly scores: readonly string[]
  readonly properties: Readonly<Record<string, string | null | undefined>>
  /** Of a linked field, the form that its value comes from. */
  readonly formId: number | string | null
  /** Fields of one table have the same number; others have none. */
  readonly table: number | null
}

/** A field as the server defines it. */
export type SchemaField = Partial<Omit<Field, 'type' | 'table'>> & { formItemType?: string; multipleRecords?: boolean }

/** As the server defines a form; the sections stand in the first child. */
export interface FormSchema {
  id?: number | string
  name?: string
  children?: { children?: { children?: ({ value?: SchemaField } | null)[] }[] }[]
}

/** In form order. A table is a run of neighbouring columns in one section. */
export function fieldsOf(schema: FormSchema): readonly Field[] {
  let table = 0
  return (schema.children?.[0]?.children ?? []).flatMap((section) => {
    table += 1
    return (section.children ?? []).flatMap((item): Field[] => {
      const value = item?.value
      const isColumn = value?.multipleRecords === true
      if (!isColumn) table += 1
      if (!value?.name?.trim() || !value.formItemType) return []
      return [
        {
          name: value.name,
          type: value.formItemType,
          options: value.options ?? [],
          scores: value.scores ?? [],
          properties: value.properties ?? {},
          formId: value.formId ?? null,
          table: isColumn ? table : null,
        },
      ]
    })
  })
}
