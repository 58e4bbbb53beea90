/*
 * Shows and edits a field whose value is one string of area names. The string is parsed into
 * areas, which feed the figure, the badges and the search sheet alike; every change goes the other
 * way, as a complete new list turned back into a string and handed to onChange. Nothing is marked
 * in local state, which holds only the side in view. Presses on the figure start from the form's
 * current value, while badges and the sheet hand over a list of their own.
 */
import { observer } from 'mobx-react-lite'
import { useMemo, useRef, useState } from 'react'
import { View } from 'react-native'

import { Badge, type BottomSheetModal, Button, ButtonGroup, Divider, firstPress, H4, useListFocus } from '@/components'
import { asText, type FieldInputProps, useFormState } from '@/forms/entry'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { ZoomableFigure } from '../figures'
import {
  isMarked,
  type MarkedArea,
  maximumAreas,
  parseBodyDiagramValue,
  parseValueToString,
  toggleArea,
} from './areaValue'
import { BodyAreaModal } from './BodyAreaModal'
import { nameOf } from './nameOf'
import { ComplexOptionsValueLabel, SimpleOptionsValueLabel } from './codes'
import {
  ComplexBodyDiagramBack,
  ComplexBodyDiagramFront,
  SimpleBodyDiagramBack,
  SimpleBodyDiagramFront,
} from './figures'

/**
 * The ids of the regions in these figures are the same codes as in the options, so an area ticked
 * in the sheet also lights up on the drawing that has it.
 */
const SIMPLE = { front: SimpleBodyDiagramFront, back: SimpleBodyDiagramBack, options: SimpleOptionsValueLabel }
const COMPLEX = { front: ComplexBodyDiagramFront, back: ComplexBodyDiagramBack, options: ComplexOptionsValueLabel }

/** Areas of the body, marked on a drawing or found by their names. */
export const BodyAreaField = observer((input: FieldInputProps) => {
  const { field, path, value, onChange, label, readOnly, hasError } = input
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const form = useFormState()
  const [view, setView] = useState<'front' | 'back'>('front')
  const sheet = useRef<BottomSheetModal>(null)

  const { formItemType, properties } = field
  // Any other type gets the detailed figures, 'Body Area Summary' included; that one shows the
  // count of areas but no badges.
  const body = formItemType === 'Simple Body Area' ? SIMPLE : COMPLEX
  const text = asText(value)
  // The same text gives the same objects again, which removing a badge relies on, as it compares
  // areas by identity.
  const areas = useMemo(() => parseBodyDiagramValue(text), [text])
  // Names that no figure knows pass through here with the others, so an edit doesn't lose them.
  const write = (marked: readonly MarkedArea[]) => onChange(parseValueToString(marked))
  // Quick fingers mark a second area before the first one is drawn.
  const toggle = (code: string) => write(toggleArea(parseBodyDiagramValue(asText(form.valueAt(path))), code))

  const { whole, list, heading, keepFocus } = useListFocus()
  // For changes that take badges away. With nothing left, the heading and the badges are gone too,
  // so the focus needs the number of areas that remain.
  const keep = (kept: readonly MarkedArea[]) => {
    write(kept)
    keepFocus(kept.length)
  }

  return (
    <View
      ref={whole}
      // The border has its room at all times, so that an error moves nothing.
      style={applyStyle(`-mx-2 p-2 rounded-md border ${hasError ? 'border-danger-300' : 'border-transparent'}`)}
      testID={field.safeName}
    >
      <ButtonGroup
        aria-label={label}
        buttons={(['front', 'back'] as const).map((side) => ({
          text: t(`form.body-area.${side}`),
          enabled: view === side,
          // Only the drawing changes. The count and the badges go on covering both sides.
          onPress: () => setView(side),
        }))}
      />
      <ZoomableFigure
        figure={body[view]()}
        isSelected={({ id }) => isMarked(areas, id)}
        readOnly={readOnly}
        testID={`body-diagram--${view}`}
        onPress={({ id }) => toggle(id)}
      />
      {!readOnly && (
        <Button leftIcon="magnify" type="field" onPress={() => sheet.current?.present()}>
          {t('form.body-area.tap-to-search')}
        </Button>
      )}
      {areas.length > 0 && (
        <>
          <View style={applyStyle('flex-row items-center justify-between min-h-11 mt-2')}>
            <H4 ref={heading}>{t('form.body-area.selected', { count: areas.length })}</H4>
            {!readOnly && (
              <Button type="outline" variant="pill" onPress={() => keep([])}>
                {t('form.body-area.clear-all')}
              </Button>
            )}
          </View>
          <Divider />
        </>
      )}
      {formItemType !== 'Body Area Summary' && (
        <View ref={list} style={applyStyle('flex-row flex-wrap gap-2 mt-2')}>
          {areas.map((area, index) => {
            // Two unknown names can be equal and both lack a code. Removing one therefore filters
            // by the object itself: of "Tail~~Tail", only the pressed one goes.
            const name = nameOf(area, t)
            return (
              <Badge
                // oxlint-disable-next-line react/no-array-index-key -- names that no figure knows can be there twice
                key={`${area.stored} ${index}`}
                aria-label={readOnly ? undefined : t('form.body-area.remove', { area: name })}
                hasError={hasError}
                rightIcon={readOnly ? undefined : 'close'}
                style={applyStyle('min-h-8')}
                testID="body-diagram--entry"
                onPress={readOnly ? undefined : firstPress(() => keep(areas.filter((other) => other !== area)))}
              >
                {name}
              </Badge>
            )
          })}
        </View>
      )}
      <BodyAreaModal
        areas={areas}
        bottomSheetRef={sheet}
        maximumTotalSelections={maximumAreas(properties)}
        options={body.options}
        onSave={write}
      />
    </View>
  )
})
