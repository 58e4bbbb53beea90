import { observer } from 'mobx-react-lite'
import { View } from 'react-native'

import { FormType } from '@/api'
import { Busy, FailedFetch, OnlyOnline } from '@/components'
import { useForms, useFormsOnHand } from '@/forms/entry'
import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { useOffline } from '../../OfflineProvider'

/** Stands where the forms to download would, for as long as nobody knows them, and says why that is. */
export const MissingForms = observer(() => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const { isOfflineMode } = useOffline()
  const [forms, { failure }] = [useForms(), useFormsOnHand()]
  const refresh = () => forms.fetchForms(FormType.EVENT)
  return (
    <View style={applyStyle('px-4')}>
      {isOfflineMode && <OnlyOnline isRow />}
      {Boolean(failure) && <FailedFetch failure={failure} isRow onTryAgain={refresh} />}
      {!isOfflineMode && !failure && <Busy text={t('screens.forget.loading')} />}
    </View>
  )
})
