/*
 * Opens the filter sheet on a report with two forms, applies it untouched and checks that both
 * forms keep their filters. The settings are built and merged with the real `changeSettings`; only
 * `apply` is a mock.
 */
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { createRef } from 'react'
import { GestureHandlerRootView } from 'react-native-gesture-handler'

import { FormType, type ReportSettings } from '@/api'
import { type BottomSheetModal, BottomSheetModalProvider } from '@/components'

import { changeSettings } from '../reportSettings'
import { FilterSheet } from './FilterSheet'

const height = (formId: number, value: string) => ({ fieldName: 'Height', formId, operator: 'Greater than', value })

test('a filter of another form stays as it is, also when its field is called like one of the first', async () => {
  const bare = changeSettings({ type: FormType.EVENT, formIDToFieldName: { 101: ['Height'], 201: ['Height'] } })
  // Both filters name the field Height, so that only the form id tells them apart: 101 is the form
  // the sheet is opened for, 201 the other.
  const settings: ReportSettings = changeSettings({
    currentReportSettings: bare,
    filters: [height(101, '1'), height(201, '2')],
  })
  const apply = jest.fn()
  const sheet = createRef<BottomSheetModal>()
  await render(
    <GestureHandlerRootView>
      <BottomSheetModalProvider>
        <FilterSheet
          bottomSheetRef={sheet}
          fields={[{ formItemType: 'Number', name: 'Height' }]}
          notice={null}
          open={{ apply, formId: 101, draft: settings }}
        />
      </BottomSheetModalProvider>
    </GestureHandlerRootView>,
  )
  // The sheet has to be presented first, as its button is looked for on the screen.
  await act(() => sheet.current?.present())
  await fireEvent.press(screen.getByText('Apply changes'))
  // What the sheet handed to `apply` is only a change, so it is merged into the old settings
  // before the filters are compared.
  const { filters } = changeSettings({ currentReportSettings: settings, ...apply.mock.lastCall?.[0] })
  expect(filters?.filters).toMatchObject([height(101, '1'), height(201, '2')])
})
