/*
 * Decides whether an entry may be opened and whether it may be changed, then puts the form on a
 * screen that asks before changes are lost. The user's right comes first: without it a new entry
 * is refused and a stored one opens read-only. FormRendererProvider takes the route's params, and
 * EntryScreen reads the open form from it. The form's dirty flag feeds the exit question, whose
 * dialog either stays or discards and leaves.
 */
import { useFocusEffect } from '@react-navigation/native'
import { observer } from 'mobx-react-lite'
import { useCallback, useEffect, useEffectEvent, useState } from 'react'
import { View } from 'react-native'

import { screen } from '@/analytics'
import { kelvoraAPI } from '@/api'
import { Button, CoveredContext, H4, Modal, ScreenContainer, ToastieModal } from '@/components'
import { useTranslation } from '@/i18n'
import { type ScreenProps, useExitQuestion } from '@/navigation'
import { useOffline } from '@/offline'
import { dialogs } from '@/platform/dialogs'
import { maySee, useUser } from '@/session'
import { useTheme } from '@/theme'

import { useForms } from '../lists'
import { Form } from './form/Form'
import { GroupEntryMenu } from './form/GroupEntryMenu'
import { FormRendererProvider, useFormRenderer } from './form/FormRendererProvider'
import { useUnfinished } from './form/useUnfinished'

type Props = ScreenProps<'FormView'>

/** One entry of one form, new or stored. */
export const FormViewScreen = observer((props: Props) => {
  const { params } = props.route
  const user = useUser()
  const forms = useForms()
  // An effect event reads the number of forms and the name as they are when it runs. As
  // dependencies they would report another view whenever the list of forms arrives while the
  // screen is open.
  const reportView = useEffectEvent(() =>
    screen('FormViewScreen', {
      numberOfForms: forms.eventForms?.length ?? 0,
      formName: params.formName ?? 'Unknown',
    }),
  )
  // The callback has to stay the same one, because useFocusEffect runs again for a new one while
  // the screen has the focus.
  useFocusEffect(useCallback(() => reportView(), []))
  useSessionWarning(params.isOfflineEntry ?? false)

  // Asked once: a session that ends takes the rights along, and the form has to be there after the next sign-in.
  const [mayEnter] = useState(() => maySee(user, 'dataEntry'))
  // An eventId stands for an entry that exists, which may still be looked at. Without the right,
  // an eventId of 12 opens read-only and a missing one is refused; with it, formIsReadOnly of the
  // route decides. Hooks belong above this return.
  if (!mayEnter && params.eventId === undefined) return <RefusedForm {...props} />
  return (
    <FormRendererProvider {...params} formIsReadOnly={params.formIsReadOnly || !mayEnter}>
      <EntryScreen {...props} />
    </FormRendererProvider>
  )
})

/**
 * A component of its own, since useFormRenderer has to be called below the provider that
 * FormViewScreen draws.
 */
const EntryScreen = observer(({ route: { params } }: Props) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const openForm = useFormRenderer()
  const { ready, isGroupEntry } = openForm
  const discard = useUnfinished(openForm)
  // A form that isn't ready counts as unchanged, so nothing is asked when somebody leaves while it
  // loads.
  const exit = useExitQuestion(ready?.form.dirty ?? false)
  const formName = params.formName ?? ''

  return (
    <>
      <CoveredContext value={exit.isAsked}>
        <ScreenContainer
          // Before the form is there, nothing could be saved.
          headerRight={ready && isGroupEntry ? <GroupEntryMenu /> : undefined}
          screenName={formName}
          showBackButton
        >
          <Form />
        </ScreenContainer>
      </CoveredContext>
      <Modal
        description={t(
          ready?.viewModel.isNewEvent
            ? 'models.form-screen-view.new-event-exit-warning'
            : 'models.form-screen-view.edit-event-exit-warning',
        )}
        handleClose={exit.stay}
        isVisible={exit.isAsked}
        title={t('models.form-screen-view.exit-form', { formName })}
      >
        <View style={applyStyle('gap-3')}>
          <Button type="outline" onPress={exit.stay}>
            {t('models.form-screen-view.cancel')}
          </Button>
          <Button
            type="danger"
            onPress={() => {
              // Discarding comes before leaving, while the screen and its open form are still
              // there.
              discard()
              exit.leave()
            }}
          >
            {t('models.form-screen-view.exit')}
          </Button>
        </View>
      </Modal>
    </>
  )
})

/**
 * The heading stays after the notice has been dismissed, so the screen still says why there is no
 * form, and the back button leads out.
 */
const RefusedForm = ({ route }: Props) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const [isNoticeShown, setNoticeShown] = useState(true)
  return (
    <ScreenContainer screenName={route.params.formName ?? ''} showBackButton>
      <View style={applyStyle('flex-1 items-center justify-center p-8')}>
        <H4>{t('screens.form.cant-load-form')}</H4>
      </View>
      <ToastieModal
        dismissable
        setVisible={setNoticeShown}
        title={t('screens.form.no-permissions')}
        type="error"
        visible={isNoticeShown}
      />
    </ScreenContainer>
  )
}

/** Says at the start, and not after everything has been filled in, that the server won't take the entry. */
function useSessionWarning(isOfflineEntry: boolean) {
  const { t } = useTranslation()
  const { isOnline } = useOffline()
  const warn = useEffectEvent(() =>
    dialogs.alert(t('screens.form.token-alert-title'), t('screens.form.token-alert-message')),
  )
  // Runs again when the connection changes, so an entry begun without one is warned about as soon
  // as the device is online. Entries that are marked as offline ones are left out. Since warn is
  // an effect event, another language doesn't bring the dialog up a second time.
  useEffect(() => {
    if (isOnline && !isOfflineEntry && !kelvoraAPI.sessionToken) warn()
  }, [isOfflineEntry, isOnline])
}
