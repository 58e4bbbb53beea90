/*
 * Lists the contents of a database record below its row. The database's schema is turned into an
 * `EventForm`, whose sections and fields give the order and the names; each field then looks up
 * its column in the record by name. `StoredColumn` draws the value as text, or as a read-only file
 * field.
 */
import { useMemo } from 'react'
import { View } from 'react-native'

import type { DatabaseRecord, FormSchema } from '@/api'
import { Body, Divider, Label } from '@/components'
import { columnOfRecord, EventForm, type Field, fieldType, klFormToSimpleJSON } from '@/forms/engine'
import { useTheme } from '@/theme'

import { fieldValue2TextConverter } from '../../../values'
import { FileUploadField } from '../files/FileUploadField'

/**
 * Typed as unknown so that it can be asked about undefined, which an unknown field type gives;
 * such a field is drawn as text.
 */
const FILES: ReadonlySet<unknown> = new Set(['file', 'files', 'image'])

/** All that a record says, section by section. Its database's words aren't translated. */
export const RecordPreview = ({ schema, record }: { schema: FormSchema; record: DatabaseRecord }) => {
  const { applyStyle } = useTheme()
  // The conversion is repeated only when another schema object is passed in, not on each render.
  const { sections } = useMemo(() => new EventForm(klFormToSimpleJSON(schema)), [schema])
  return (
    <View style={applyStyle('gap-4 pb-4 pl-11 pr-3')}>
      {sections.map(({ name, fields }) => (
        <View key={name} style={applyStyle('gap-2')}>
          <Label>{name}</Label>
          <Divider />
          {fields.map((field) => (
            <View key={field.name}>
              <Label>{field.name}</Label>
              <StoredColumn
                field={field}
                recordId={record.id}
                value={columnOfRecord(field.name, record.rows['0'] ?? {}) ?? ''}
              />
            </View>
          ))}
        </View>
      ))}
    </View>
  )
}

/**
 * The values come from row '0' of the record; a column that is missing there arrives as empty
 * text.
 */
const StoredColumn = ({ field, recordId, value }: { field: Field; recordId: number; value: string }) => {
  const { formItemType, properties } = field
  const { applyStyle } = useTheme()
  if (!FILES.has(fieldType(formItemType)?.holds)) {
    return (
      <Body style={applyStyle('text-grayscale-400')}>
        {fieldValue2TextConverter({ formItemType, properties, value })}
      </Body>
    )
  }
  // The file field expects the props of a form input, but no form stands behind it here: it gets
  // the record's id, and changes go nowhere.
  return (
    <FileUploadField
      readOnly
      field={field}
      hasError={false}
      label={field.name}
      path={field.safeName}
      recordId={recordId}
      performanceStandardRule={undefined}
      translatedOptions={undefined}
      value={value}
      onChange={() => {}}
    />
  )
}
