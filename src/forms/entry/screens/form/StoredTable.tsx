/*
 * Shows a table's stored values as text, one labelled paragraph per field, with the form's own
 * translations for the labels. Values are looked up in the form state by each field's `safeName`.
 */
import { observer } from 'mobx-react-lite'
import { View } from 'react-native'

import { Body, Label } from '@/components'
import { isList } from '@/forms/engine'
import { useTheme } from '@/theme'

import type { TableItem } from '../../items'
import { fieldValue2TextConverter, useFormState } from '../../values'
import { useFormTranslator } from './FormRendererProvider'

/** Shows what the entry's table holds, and changes nothing: the table's own editor is still to come. */
export const StoredTable = observer(({ fields }: Pick<TableItem, 'fields'>) => {
  const { applyStyle } = useTheme()
  const { values } = useFormState()
  const translate = useFormTranslator()
  return (
    <View style={applyStyle('py-2 gap-2')}>
      {fields.map(({ safeName, translationKeys, formItemType, properties }) => {
        const cells = values[safeName]
        // Anything but a list counts as no cells. Empty texts are dropped, so "3", "" and "5" read
        // "3, 5" and positions no longer tell the table's row.
        const texts = (isList(cells) ? cells : [])
          .map((value) => fieldValue2TextConverter({ value, formItemType, properties }))
          .filter(Boolean)
        return (
          <View key={safeName}>
            <Label>{translate(translationKeys.name)}</Label>
            <Body>{texts.join(', ')}</Body>
          </View>
        )
      })}
    </View>
  )
})
