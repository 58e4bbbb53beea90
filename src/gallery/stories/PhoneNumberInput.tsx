/*
 * Tries out phone number entry in two places, on the page and in a bottom sheet, which both write
 * to one form. Edits are merged into the form and checked for completeness straight away;
 * submitting also parses the number and shows the result as JSON at the top. The error flag is
 * shared too, so both inputs show it together.
 */
import { useRef, useState } from 'react'
import { View } from 'react-native'

import {
  Body,
  BottomSheet,
  type BottomSheetModal,
  Button,
  findCountry,
  parsePhone,
  PhoneNumberInput,
  PhoneTypes,
} from '@/components'
import { device } from '@/platform/device'
import { useTheme } from '@/theme'

export default { title: 'Phone Number Input', component: PhoneNumberInput }

/**
 * Worked out once, when the module loads. A device country that findCountry doesn't know gives an
 * empty code, and the form then counts as incomplete until a country is picked.
 */
const START = { countryCode: findCountry(device.country)?.callingCode ?? '', phoneNumber: '' }

const isIncomplete = ({ countryCode, phoneNumber }: typeof START) => !countryCode || !phoneNumber

export const Example = () => {
  const { applyStyle } = useTheme()
  const sheet = useRef<BottomSheetModal>(null)
  const [form, setForm] = useState(START)
  const [hasError, setHasError] = useState(false)
  const [record, setRecord] = useState({})

  // The check uses the merged object because form keeps its old value until the next render.
  // Clearing the number, for example, gives phoneNumber '' and sets the error at once.
  const change = (changes: Partial<typeof START>) => {
    const changed = { ...form, ...changes }
    setForm(changed)
    setHasError(isIncomplete(changed))
  }
  // An incomplete form skips parsePhone and counts as a failure. After a failure the record keeps
  // the last number that parsed.
  const submit = () => {
    const parsed = !isIncomplete(form) && parsePhone(form.phoneNumber, form.countryCode, PhoneTypes.OTHER)
    setHasError(!parsed)
    if (parsed) setRecord(parsed)
  }
  const input = {
    defaultCode: device.country,
    hasError,
    onChangeCountry: ({ callingCode }: { callingCode: string }) => change({ countryCode: callingCode }),
    onChangeText: (phoneNumber: string) => change({ phoneNumber }),
    placeholder: 'Phone number',
  }

  return (
    <View style={applyStyle('bg-accent-800 p-4 flex-1 gap-2')}>
      <Body>{JSON.stringify(record, ['countryCode', 'prefix', 'number'])}</Body>
      <PhoneNumberInput {...input} />
      <Button onPress={submit}>Submit</Button>
      <Button onPress={() => setHasError(true)}>Force Error</Button>
      <Button onPress={() => sheet.current?.present()}>Open Bottom Sheet</Button>
      <BottomSheet
        bottomSheetRef={sheet}
        sheetContentStyle={applyStyle('px-4 pb-4')}
        title="Edit phone number"
        titleStyle={applyStyle('px-0')}
      >
        <PhoneNumberInput {...input} autoFocus style={applyStyle('mt-4')} />
      </BottomSheet>
    </View>
  )
}
