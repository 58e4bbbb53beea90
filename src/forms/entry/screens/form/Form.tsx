/*
 * Chooses what stands in the place of the form: a notice that the entry is gone, a failure with
 * another try, a spinner, or the form itself. A ready form passes its translations and its values
 * down through two contexts, from which the fields below read the same state. The list is built
 * anew when the form changes, while the save progress, the signature modal and the notice about
 * locked fields stand beside it and stay.
 */
import { observer } from 'mobx-react-lite'
import { type ComponentProps, Fragment } from 'react'
import { View } from 'react-native'

import { BusySpinner, Button, Dialog, H4, ToastieModal, useWayOn, WayBack } from '@/components'
import { TranslationProvider, useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'
import { useTheme } from '@/theme'

import { isEntryGone } from '../../open/formRequest'
import { FormStateContext } from '../../values'
import { FormSignatureModal } from '../inputs/signature/SignatureModal'
import { GroupEntryList } from '../tables/GroupEntryList'
import { failureText } from './failures'
import { FormList } from './FormList'
import { useFormRenderer } from './FormRendererProvider'
import { SaveProgress } from './SaveProgress'
import { useWhenShown } from './useWhenShown'

/** The open form as soon as it can be filled in. Its props go to the list. */
export const Form = observer((list: Omit<ComponentProps<typeof FormList>, 'ready' | 'saving'>) => {
  const { ready, saving, failure, isGroupEntry } = useFormRenderer()
  // The order matters. An entry that is gone is a failure too, and would otherwise offer a try
  // that can't help. Failures in turn go before the check for a ready form, or one that failed to
  // load would show the spinner for good.
  if (isEntryGone(failure)) return <GoneEntry />
  if (failure) return <FailedForm failure={failure} />
  if (!ready || !saving) return <LoadingForm />
  return (
    <TranslationProvider instance={ready.viewModel.i18n}>
      <FormStateContext value={ready.form}>
        {/* Another one after a change of the form: its parts hold what they show. */}
        <Fragment key={ready.viewModel.fileCacheKey}>
          {isGroupEntry ? <GroupEntryList /> : <FormList {...list} ready={ready} saving={saving} />}
        </Fragment>
        <SaveProgress ready={ready} saving={saving} />
        <FormSignatureModal />
        <LockedFieldNotice />
      </FormStateContext>
    </TranslationProvider>
  )
})

/**
 * One notice serves the whole form: fields and the entry times set the flag, and this shows it for
 * 3000 milliseconds. Hiding has to write false back, since a later press would otherwise set true
 * on true and nothing would appear.
 */
const LockedFieldNotice = observer(() => {
  const { t } = useTranslation()
  const openForm = useFormRenderer()
  return (
    <ToastieModal
      dismissable
      duration={3000}
      icon="lock"
      setVisible={(isVisible) => openForm.setShowLockedFieldToastie(isVisible)}
      subtitle={t('screens.form.lock-toastie.subtitle')}
      title={t('screens.form.lock-toastie.title')}
      type="warning"
      visible={openForm.showLockedFieldToastie}
    />
  )
})

/**
 * Loading can take long, so there is a way back here too and nobody has to wait for the end of it.
 */
const LoadingForm = () => {
  const navigation = useAppNavigation()
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  return (
    <View style={applyStyle('flex-1 items-center justify-center gap-4')} testID="screens.form.loading">
      <BusySpinner size={75} speed={750} />
      <H4>{t('screens.form.loading')}</H4>
      <WayBack onPress={navigation.goBack} />
    </View>
  )
}

/** No other try brings it back. */
const GoneEntry = () => {
  const navigation = useAppNavigation()
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  return (
    <View style={applyStyle('flex-1 items-center justify-center gap-4 p-8')}>
      <H4 style={applyStyle('text-center')}>{t('screens.form.entry-gone.title')}</H4>
      <Button onPress={navigation.goBack}>{t('errors.go-back')}</Button>
    </View>
  )
}

const FailedForm = ({ failure }: { failure: unknown }) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const openForm = useFormRenderer()
  // Depends on the failure and may be missing. The button then has the plain text for trying again
  // and does no more than that.
  const wayOn = useWayOn()(failure)
  const whenShown = useWhenShown()
  const tryAgain = () => void openForm.load()
  // Whatever the way on does has to be finished before the form is loaded again, and whenShown
  // then decides when that starts. Without a way on, the await passes at once. If its onPress
  // fails, no load follows.
  const goOn = async () => {
    await wayOn?.onPress()
    whenShown(tryAgain)
  }
  return (
    <View style={applyStyle('flex-1 items-center justify-center gap-4 p-8')}>
      <H4 style={applyStyle('text-center')}>{t('screens.form.failed-get-form')}</H4>
      <Dialog style={applyStyle('text-center')}>{failureText(failure)}</Dialog>
      <Button onPress={goOn}>{wayOn?.text ?? t('errors.try-again')}</Button>
    </View>
  )
}
