/*
 * Shows the form in which one address is added or changed. A checked form starts from the given
 * item, or from nothing; each input writes straight into it, and what it finds wrong comes back as
 * errors. The button hands the values to `onSubmit`, and the caller does the rest.
 */
import { observer } from 'mobx-react-lite'
import { View } from 'react-native'

import type { AddressRecord } from '@/api'
import { Button, Dropdown, LabeledInput } from '@/components'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { ADDRESS_KINDS, findAddressProblems } from '../../accountDetails'
import { useCheckedForm } from '../useCheckedForm'
import type { ItemSheetProps } from './AccountItemSheet'
import { ProfileText } from './ProfileText'

/**
 * Each is a key of the record and also the end of a translation key and a test ID: `city` gives
 * `address-city`. The order here is the order on the screen.
 */
const LINES = ['address', 'suburb', 'city', 'country', 'postcode'] as const

/** What makes up an address. */
export const AddressSheet = observer(({ item, onSubmit }: ItemSheetProps<AddressRecord>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // The item is read on the first render only: a sheet that stays mounted doesn't follow a new
  // one.
  const form = useCheckedForm<Partial<AddressRecord>>(item ?? {}, findAddressProblems)
  const { errors, values } = form

  const save = () => {
    const { type } = values
    // The first kind has the value 0, so the type is compared with `undefined`; a test for
    // truthiness would refuse that kind. The check runs again because `errors`, which disable the
    // button, follow the typing only after a pause.
    if (type !== undefined && Object.keys(form.validateForm()).length === 0) onSubmit({ ...values, type })
  }

  return (
    <View style={applyStyle('p-4')}>
      <LabeledInput error={errors.get('type')} label={t('screens.profile.type')} style={applyStyle('py-2')}>
        <Dropdown
          hasError={errors.has('type')}
          name="address-type"
          options={ADDRESS_KINDS.map((kind, value) => ({ value, label: t(`screens.profile.address.type.${kind}`) }))}
          value={values.type}
          onChange={(type) => form.setFieldValue('type', type)}
        />
      </LabeledInput>
      {LINES.map((line) => (
        <ProfileText
          key={line}
          autoCapitalize="words"
          label={t(`screens.profile.address.${line}`)}
          testID={`address-${line}`}
          value={values[line]}
          onChangeText={(text) => form.setFieldValue(line, text)}
          {...(line === 'address' && { multiline: true, numberOfLines: 3 })}
        />
      ))}
      <Button disabled={!form.dirty || errors.size > 0} style={applyStyle('mt-4')} testID="save-address" onPress={save}>
        {item
          ? t('screens.profile.update', { formType: t('screens.profile.address.address') })
          : t('screens.profile.address.add')}
      </Button>
    </View>
  )
})
