/*
 * Shows either the user's account form or one of the site's profile forms, chosen by tabs, and
 * asks before typed changes are lost. What is selected decides which form is mounted, with null
 * for the account. The mounted form reports itself through onOpen, which tells the screen whether
 * it has changes and how to discard them. One dialog serves two questions: wanted holds a tab that
 * waits for the answer, while useExitQuestion deals with leaving the screen.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useState } from 'react'
import { ScrollView, View } from 'react-native'

import { FormType } from '@/api'
import {
  Button,
  CoveredContext,
  FailedFetch,
  Label,
  Modal,
  ScreenContainer,
  Touchable,
  useRoomBelow,
} from '@/components'
import type { FormSummary } from '@/forms/engine'
import { useFormRenderer, useForms } from '@/forms/entry'
import { Form, FormRendererProvider, useUnfinished } from '@/forms/entry/screens'
import { useTranslation } from '@/i18n'
import { type ScreenProps, useExitQuestion } from '@/navigation'
import { useUser } from '@/session'
import { ACCOUNT_FORM } from '@/storage'
import { useTheme } from '@/theme'

import { AccountForm } from './profile/AccountForm'
import { useProfilePicture } from './profile/useProfilePicture'
import type { Changeable } from './profile/useUnfinishedAccount'

/** A user's own account, and the forms that their site keeps about each of its people. */
export const ProfileScreen = observer(({ route: { params } }: ScreenProps<'ProfileScreen'>) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  const account = useUser()
  // A session that ends takes the user along, and what they have typed has to be there after the next sign-in.
  const [user, setUser] = useState(account.user)
  // React allows a component to set its own state during its render. The comparison ends the
  // repetition, and a missing user leaves the last one in place.
  if (account.user && account.user !== user) setUser(account.user)
  const forms = useForms()
  const { allProfileForms, profileFailure } = forms
  // Without a connection there is no list, and the way from an open form to the other tabs has to stay.
  const [listed, setListed] = useState(allProfileForms)
  // An empty list doesn't replace a filled one. The comparison is by reference, so it relies on
  // allProfileForms staying the same array while nothing changes.
  if (allProfileForms.length > 0 && allProfileForms !== listed) setListed(allProfileForms)
  // Held here and not in AccountForm, which unmounts when another tab opens, so a chosen picture
  // outlasts a change of tab.
  const picture = useProfilePicture()
  // Null is the account's own tab.
  const [selected, setSelected] = useState<FormSummary | null>(null)
  /** What somebody goes on with opens as soon as the site's forms are there. */
  const [awaited, setAwaited] = useState(params?.formId)
  // Once the form is found, awaited is cleared along with the selection. Otherwise each later
  // render would pull the user back to this form.
  const begun = allProfileForms.find(({ id }) => id === awaited)
  if (begun) {
    setAwaited(undefined)
    setSelected(begun)
  }
  // What the mounted form last reported, or null while none is ready.
  const [open, setOpen] = useState<Changeable | null>(null)
  const isChanged = open?.form.dirty ?? false
  /** The tab that was pressed while there was something to lose. */
  const [wanted, setWanted] = useState<FormSummary | null | undefined>()
  // An unsaved picture counts when leaving the screen, though not when changing tabs, as it isn't
  // lost there.
  const exit = useExitQuestion(picture.isUnsaved || isChanged)
  const mayHaveTabs = account.hasPermission('Profile Data')
  // Goes by the remembered list, so the tabs outlast the connection.
  const hasTabs = mayHaveTabs && listed.length > 0
  // A failure takes the place of the tabs only when no list is known; with one, the tabs stay.
  const lacksTabs = mayHaveTabs && listed.length === 0 && Boolean(profileFailure)

  const select = (tab: FormSummary | null) => {
    // Two nulls give undefined on both sides, so pressing the account's tab while it is open does
    // nothing either.
    if (tab?.id === selected?.id) return
    // With changes the tab is only remembered, and the form stays mounted until the dialog is
    // answered.
    if (isChanged) setWanted(tab)
    else setSelected(tab)
  }
  // Answers both questions at once: the waiting tab is dropped and the exit is called off.
  const stay = () => {
    setWanted(undefined)
    exit.stay()
  }
  const leave = () => {
    // Has to come before the selection changes, while open still belongs to the form that is being
    // left.
    open?.discard()
    // Undefined means that no tab is waiting, so the question was about leaving the screen. Null
    // is a real wish, for the account's tab, and a check for falsy values would mistake it for an
    // exit.
    if (wanted === undefined) return exit.leave()
    setSelected(wanted)
    return setWanted(undefined)
  }

  return (
    <>
      <ScreenContainer
        hideSeparator={!hasTabs}
        screenName={t('screens.settings.account-settings.title')}
        showBackButton
        subHeader={
          lacksTabs ? (
            <View style={applyStyle('px-4 pb-4')}>
              <FailedFetch failure={profileFailure} isRow onTryAgain={() => forms.fetchForms(FormType.PROFILE)} />
            </View>
          ) : (
            hasTabs && <Tabs forms={listed} selected={selected} onSelect={select} />
          )
        }
        subHeaderStyle={applyStyle('px-0 pb-0')}
      >
        <View style={applyStyle('flex-1')}>
          {user && selected && (
            <FormRendererProvider
              formId={selected.id}
              formIsReadOnly={selected.isReadOnly ?? false}
              formType={FormType.PROFILE}
              unfinishedKey={selected.id === params?.formId ? params.unfinishedKey : undefined}
              userId={user.id}
            >
              <ProfileForm isCovered={exit.isAsked} onOpen={setOpen} />
            </FormRendererProvider>
          )}
          {user && !selected && (
            <AccountForm
              picture={picture}
              unfinishedKey={params?.formId === ACCOUNT_FORM ? params.unfinishedKey : undefined}
              user={user}
              onOpen={setOpen}
            />
          )}
        </View>
      </ScreenContainer>
      <Modal
        description={t('screens.profile.exit.exit-desc')}
        handleClose={stay}
        isVisible={exit.isAsked || wanted !== undefined}
        title={t('screens.profile.exit.exit-form')}
      >
        <View style={applyStyle('gap-3')}>
          <Button type="secondary" onPress={stay}>
            {t('screens.profile.exit.cancel')}
          </Button>
          <Button type="danger" onPress={leave}>
            {t('screens.profile.exit.exit')}
          </Button>
        </View>
      </Modal>
    </>
  )
})

interface ProfileFormProps {
  /**
   * True while the question about leaving the screen stands over the form.
   */
  isCovered: boolean
  /**
   * Gets the form once it is ready, and null when it is replaced or unmounts.
   */
  onOpen: (form: Changeable | null) => void
}

/**
 * Sits inside the provider to reach the open form, and reports it to the screen, which stands
 * outside.
 */
const ProfileForm = observer(({ isCovered, onOpen }: ProfileFormProps) => {
  const openForm = useFormRenderer()
  const discard = useUnfinished(openForm)
  const form = openForm.ready?.form
  // As effect events, open and close use the latest onOpen and discard without being dependencies,
  // so only another form causes a new report.
  const open = useEffectEvent(() => onOpen(form ? { discard, form } : null))
  const close = useEffectEvent(() => onOpen(null))
  // The cleanup runs before a next form is reported and on unmounting, so the screen lets go of a
  // form that is gone.
  useEffect(() => {
    open()
    return () => close()
  }, [form])
  const roomBelow = useRoomBelow()
  return (
    <CoveredContext value={isCovered}>
      <Form contentContainerStyle={roomBelow} header={null} />
    </CoveredContext>
  )
})

interface TabsProps {
  forms: readonly FormSummary[]
  selected: FormSummary | null
  /**
   * Gets null for the account's tab.
   */
  onSelect: (form: FormSummary | null) => void
}

/**
 * A null before the site's forms stands for the account. It has neither id nor displayName, so its
 * tab falls back to a fixed key and a translated label.
 */
const Tabs = ({ forms, selected, onSelect }: TabsProps) => {
  const { t } = useTranslation()
  const { applyStyle } = useTheme()
  return (
    <ScrollView
      contentContainerStyle={applyStyle('px-4 gap-6')}
      horizontal
      keyboardShouldPersistTaps="handled"
      role="tablist"
      showsHorizontalScrollIndicator={false}
    >
      {[null, ...forms].map((form) => {
        // With nothing selected, both ids are undefined for the account's tab, which marks it
        // without a case of its own.
        const isSelected = form?.id === selected?.id
        return (
          <Touchable
            key={form?.id ?? 'account'}
            aria-selected={isSelected}
            role="tab"
            style={applyStyle(
              `min-h-11 justify-center border-b-2 ${isSelected ? 'border-brand-500' : 'border-accent-900'}`,
            )}
            onPress={() => onSelect(form)}
          >
            <Label>{form?.displayName ?? t('screens.profile.profile')}</Label>
          </Touchable>
        )
      })}
    </ScrollView>
  )
}
