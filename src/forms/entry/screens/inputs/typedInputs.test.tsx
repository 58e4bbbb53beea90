/*
 * Opens single fields in a form and checks what typing and device readings leave in its values.
 * The device manager, the navigation and the open form are replaced by objects at the top, which
 * the tests change to play a scale, a covered screen or a stored entry. What a test sets there
 * stays for those after it unless it is put back. Values are mostly read after `flush`, which
 * stands for saving at once.
 */
import { act, fireEvent, screen } from '@testing-library/react-native'
import { observable, runInAction } from 'mobx'

import { BleDevice } from '@/devices'
import { entryOf, openViewModel } from '@/forms/engine/viewModel/formForTests'

import type * as FormRendererProvider from '../form/FormRendererProvider'
import { openField } from './fieldForTests'

const scan = jest.fn()
const mockDevice = new BleDevice({ id: '1', name: 'Kinsa' })
const mockManager = observable({
  bleManagerIsStarted: true,
  bleManagerStatus: null,
  fieldOutput: { 'kinsa-thermometer-c': '40.1' },
  // `measure` is declared further down, which works because this runs only when called.
  clearFieldOutput: () => measure(''),
  scanForDevices: scan,
  connected: new Array<BleDevice>(),
  // Reads the list at each call, so a test can put another array in its place.
  getConnectedDevicesByType: () => mockManager.connected,
  getKnownDevicesByType: () => [mockDevice],
})
const mockNavigation = observable({ isInFront: true })
/**
 * Writes the reading within an action, as MobX wants for observed state.
 */
const measure = (reading: string) => runInAction(() => (mockManager.fieldOutput['kinsa-thermometer-c'] = reading))
jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual<object>('@react-navigation/native'),
  useIsFocused: () => mockNavigation.isInFront,
}))
// Jest moves these mocks above the imports, so a factory may run before the constants have their
// values. That's why they are read only inside the returned functions, and why their names start
// with "mock".
jest.mock('@/devices', () => ({
  ...jest.requireActual<object>('@/devices'),
  useBleManager: () => mockManager,
}))

const mockOpenForm: { viewModel: ReturnType<typeof openViewModel> | null } = { viewModel: null }
jest.mock('../form/FormRendererProvider', () => {
  const actual = jest.requireActual<typeof FormRendererProvider>('../form/FormRendererProvider')
  return {
    ...actual,
    // Everything else still comes from the real renderer, as its prototype. Only `viewModel` is
    // replaced, by a getter, so a test can exchange it later; it is null until then.
    useFormRenderer: () =>
      Object.create(actual.useFormRenderer(), { viewModel: { get: () => mockOpenForm.viewModel } }),
  }
})

const input = () => screen.getByLabelText('Field')
const secondsBox = () => screen.getByTestId('duration-input--seconds')

test.each([{ 'field-entry-restriction': 'Nobody' }, { 'Restriction.Policies': '8' }])(
  'nobody types into a field that %j keeps from them',
  async (properties) => {
    await openField({ formItemType: 'Single Line Text', properties })
    expect(input()).toHaveProp('readOnly', true)
  },
)

// Number types turn digits, signs and separators of other scripts into plain ones; the last row
// shows that ordinary text keeps its comma.
test.each([
  ['Number', '1,5', '1.5'],
  ['Number', ' 12 ', '12'],
  ['Number', '1,234.5', '1.234.5'],
  ['Number', '−٣٫٥', '-3.5'],
  ['Number', 'ー８２。５', '-82.5'],
  ['Whole Number', '12,0', '12.0'],
  ['Whole Number', '10.000', '10,000'],
  ['Single Line Text', 'Fine, thanks', 'Fine, thanks'],
])(
  '%s: what is typed as "%s" is saved as "%s", also when the user saves at once',
  async (formItemType, typed, saved) => {
    const form = await openField({ formItemType })
    await fireEvent.changeText(input(), typed)
    // The text is held back at first, yet the form must already count as changed, or leaving it
    // could lose the text.
    expect(form.values['Field']).toBeNull()
    expect(form.dirty).toBe(true)
    await act(() => form.flush())
    expect(form.values['Field']).toBe(saved)
  },
)

// Focus and blur without a key must not write the rounded 71.5 over 71.456.
test('a stored number shows the decimals of its field, and keeps the others while nobody types', async () => {
  const form = await openField({ formItemType: 'Number', properties: { 'numeric-format': '0.0' } }, 71.456)
  expect(input().props['value']).toBe('71.5')
  await fireEvent(input(), 'focus')
  await fireEvent(input(), 'blur')
  await act(() => form.flush())
  expect(form.values['Field']).toBe(71.456)
})

test('a duration that is refused still stands there after its field has left the screen', async () => {
  const duration = { formItemType: 'Duration' }
  const form = await openField(duration)
  await fireEvent.changeText(secondsBox(), '9o')
  await fireEvent(secondsBox(), 'blur')
  await screen.unmount()
  // The same form is handed to the second field, so the refused text has to come from there and
  // not from the input that is gone.
  await openField(duration, null, false, form)
  expect(secondsBox().props['value']).toBe('9o')
})

const bringToFront = (isInFront: boolean) => act(() => runInAction(() => (mockNavigation.isInFront = isInFront)))

/**
 * Needs fake timers, and so does `send`.
 */
const pass = (milliseconds: number) => act(() => jest.advanceTimersByTimeAsync(milliseconds))

const send = async (reading: string, silence: number) => {
  await act(() => {
    mockDevice.noteReading()
    measure(reading)
  })
  await pass(silence)
}

describe('a field for a device', () => {
  // The property names the same key of `fieldOutput` that `measure` writes.
  const field = { formItemType: 'Number', properties: { 'bluetooth-device-bluetooth-input': 'kinsa-thermometer-c' } }

  test('takes what is measured from then on, also when the user saves at once', async () => {
    const form = await openField(field)
    expect(scan).toHaveBeenCalledTimes(1)
    // The mock holds 40.1 from the start; a reading from before the field opened doesn't count.
    expect(form.dirty).toBe(false)
    await act(() => measure('36.5'))
    await act(() => measure('36.9'))
    await act(() => form.flush())
    expect(form.values['Field']).toBe('36.9')
  })

  test('can be emptied while no device is near: a bag on the scale kept its athlete from saving', async () => {
    const form = await openField(field)
    await act(() => measure('12'))
    await act(() => form.flush())
    await fireEvent.press(screen.getByTestId('form.text-field.Field-right-button'))
    await act(() => form.flush())
    // An emptied field holds an empty string, not null, and the 12 doesn't come back on saving.
    expect(form.values['Field']).toBe('')
  })

  describe('beside a scale', () => {
    beforeEach(() => {
      jest.useFakeTimers()
      mockManager.connected = [mockDevice]
    })
    afterEach(async () => {
      // Lets waiting timers run out while the clock is still fake; they would be lost with it.
      await pass(3000)
      jest.useRealTimers()
    })

    // After 2500 ms of silence a reading still belongs to the same measurement, so 36.9 replaces
    // 36.5. After 3000 ms it is over, and 38 is kept out.
    test('keeps what was measured when the next athlete steps on it', async () => {
      const form = await openField(field)
      await send('36.5', 2500)
      await send('36.9', 3000)
      await send('38', 500)
      expect(form.values['Field']).toBe('36.9')
      await fireEvent.press(screen.getByRole('button', { name: 'Measure again' }))
      // The request outlasts ten seconds without a reading: 39 is still taken.
      await pass(10_000)
      await send('39', 500)
      expect(form.values['Field']).toBe('39')
    })

    test.each(['form', 'cell'])('waits in the next %s while the athlete before still stands on it', async (place) => {
      const isGroupEntry = place === 'cell'
      const open = (athlete: number) => {
        // In a group the user stays 9 and only the row tells the athletes apart; otherwise the
        // user changes with the form.
        const params = { isGroupEntry, userId: isGroupEntry ? 9 : athlete, userIds: [1, 2] }
        mockOpenForm.viewModel = openViewModel([], { params })
        return openField(field, null, false, undefined, isGroupEntry ? { row: athlete - 1, column: 0 } : undefined)
      }
      await open(1)
      await send('61', 500)
      await screen.unmount()
      const next = await open(2)
      // Comes only 500 ms after the 61, so it still belongs to the athlete before. The 3000 ms of
      // silence that follow free the scale for the 84.
      await send('61.1', 3000)
      expect(next.dirty).toBe(false)
      await send('84', 500)
      expect(next.dirty).toBe(true)
      mockOpenForm.viewModel = null
    })
  })

  test('takes nothing while another form lies on top, which may be of another athlete', async () => {
    const form = await openField(field)
    await bringToFront(false)
    await act(() => measure('38'))
    await bringToFront(true)
    expect(form.dirty).toBe(false)
    // MobX tells of no change when an equal value is set, so this 38 is noticed only if the first
    // was cleared meanwhile.
    await act(() => measure('38'))
    expect(form.dirty).toBe(true)
  })

  test('takes nothing over what a stored entry holds, until somebody asks for it', async () => {
    mockManager.connected = [mockDevice]
    mockOpenForm.viewModel = openViewModel([], { savedEvent: entryOf({}) })
    const form = await openField(field, 36.9)
    await act(() => measure('38'))
    expect(form.dirty).toBe(false)
    await fireEvent.press(screen.getByRole('button', { name: 'Measure again' }))
    await act(() => measure('39'))
    // One press admits a whole measurement, not a single reading: 39.5 replaces 39.
    await act(() => measure('39.5'))
    await act(() => form.flush())
    expect(form.values['Field']).toBe('39.5')
    mockOpenForm.viewModel = null
  })

  test('takes nothing over what was measured earlier: an athlete before, or before the app ended', async () => {
    const form = await openField(field, 36.9)
    await act(() => measure('38'))
    expect(form.dirty).toBe(false)
    await screen.unmount()
    const unfinished = await openField(field)
    // This field opened empty and gets its value afterwards, neither typed nor measured; that has
    // to keep the 38 out as well.
    await act(() => unfinished.handleChange('Field', '36.9'))
    await act(() => measure('38'))
    await act(() => unfinished.flush())
    expect(unfinished.values['Field']).toBe('36.9')
  })

  test('takes nothing in a locked entry', async () => {
    const form = await openField(field, '36.9', true)
    await act(() => measure('38'))
    expect(form.dirty).toBe(false)
  })
})
