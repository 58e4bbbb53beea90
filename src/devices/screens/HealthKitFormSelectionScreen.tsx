/*
 * Lets the user choose which health forms the phone fills, one by one or all at once. The rows
 * come from the fixed `HEALTHKIT_FORMS`, while `useHealthKit` tells which of them are available
 * and which are enabled. The switches keep no state here: a press goes to the hook, and the
 * enabled forms it then gives move them. When the event forms couldn't be fetched, a row on top
 * offers another try.
 */
import { observer } from 'mobx-react-lite'
import { ScrollView, View } from 'react-native'

import { FormType } from '@/api'
import { Divider, FailedFetch, ListItem, ScreenContainer } from '@/components'
import type { HealthKitForm } from '@/forms/engine'
import { useForms } from '@/forms/entry'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { HEALTHKIT_FORMS, shortName, useHealthKit } from '../health'

/** Which of the site's health forms the phone fills. */
export const HealthKitFormSelectionScreen = observer(() => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const forms = useForms()
  // The switch for all compares only the numbers: with 8 forms available it is on at 8 enabled and
  // off at 7. That holds as long as the enabled forms are among the available ones.
  const { availableHealthKitForms, enabledForms, switchAllForms } = useHealthKit()
  return (
    <ScreenContainer
      contentStyle={applyStyle('p-4 gap-4')}
      description={t('screens.healthkit.form-selection.description')}
      screenName={t('screens.healthkit.form-selection.title')}
      showBackButton
    >
      <ScrollView>
        {forms.eventFailure ? (
          <FailedFetch failure={forms.eventFailure} isRow onTryAgain={() => forms.fetchForms(FormType.EVENT)} />
        ) : null}
        <ListItem
          rightElement="switch"
          rightElementValue={enabledForms.length === availableHealthKitForms.length}
          title={t('screens.healthkit.form-selection.toggle-all')}
          onPress={(isOn) => void switchAllForms(isOn)}
        />
        <View style={applyStyle('rounded-md overflow-hidden')}>
          {HEALTHKIT_FORMS.map((name, index) => (
            <View key={name}>
              {index > 0 && <Divider />}
              <FormRow name={name} />
            </View>
          ))}
        </View>
      </ScrollView>
    </ScreenContainer>
  )
})

const FormRow = observer(({ name }: { name: HealthKitForm }) => {
  const { applyStyle } = useTheme()
  const { availableHealthKitForms, enabledForms, switchForm } = useHealthKit()
  // A form that isn't available keeps its place in the list, dimmed and without a working switch.
  // The title drops the leading "HealthKit ", but the hook gets the full name, by which forms are
  // compared.
  const isAvailable = availableHealthKitForms.includes(name)
  return (
    <ListItem
      disabled={!isAvailable}
      rightElement="switch"
      rightElementValue={enabledForms.includes(name)}
      style={applyStyle(isAvailable ? 'rounded-none' : 'rounded-none opacity-50')}
      title={shortName(name)}
      onPress={(isOn) => void switchForm(name, isOn)}
    />
  )
})
