/*
 * Lets users edit their own details and saves them once the password is confirmed. AccountForm
 * builds one form from the user record and shares it with the fields, the address and phone lists,
 * the picture and SaveAccount. Edits stay in that form until SaveAccount validates it, asks for
 * the password and sends the changes. A successful save makes the sent values the new starting
 * point, so the form no longer counts as changed. The parent is told of the form while it is open
 * and gets null when it closes.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useState } from 'react'
import { View } from 'react-native'
import type Animated from 'react-native-reanimated'
import { useAnimatedRef } from 'react-native-reanimated'

import { logFailure, type UserRecord } from '@/api'
import {
  announce,
  Button,
  Column,
  H2,
  KeyboardAwareScrollView,
  OnlyOnline,
  phoneText,
  useNotice,
  useRoomBelow,
} from '@/components'
import type { FormState } from '@/forms/entry'
import { i18n, useTranslation } from '@/i18n'
import { useOffline } from '@/offline'
import { useUser } from '@/session'
import type { UnfinishedKey } from '@/storage'
import { useTheme } from '@/theme'

import {
  type AccountDetails,
  accountDetailsOf,
  ADDRESS_KINDS,
  describeAddress,
  findAccountProblems,
  PHONE_KINDS,
} from '../../accountDetails'
import { ConfirmPassword } from '../ConfirmPassword'
import { useCheckedForm } from '../useCheckedForm'
import type { ItemChange } from './AccountItemSheet'
import { AccountItems } from './AccountItems'
import { AddressSheet } from './AddressSheet'
import { DateOfBirthField, LanguageField, SexField, TextField } from './PersonalFields'
import { PhoneSheet } from './PhoneSheet'
import { ProfileAvatar } from './ProfileAvatar'
import type { ProfilePicture } from './useProfilePicture'
import { type Changeable, useUnfinishedAccount } from './useUnfinishedAccount'

interface AccountFormProps {
  user: UserRecord
  picture: ProfilePicture
  /** Of what the user goes on with. */
  unfinishedKey?: UnfinishedKey | undefined
  /** Gets the form that is open, whose changes nobody is to lose. */
  onOpen: (open: Changeable | null) => void
}

/** What users may change of their own account. */
export const AccountForm = observer(({ user, picture, unfinishedKey, onOpen }: AccountFormProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  // Without this permission the fields and lists are locked and the save button is left out
  // altogether.
  const readOnly = !useUser().hasPermission('Account Write')
  const scroll = useAnimatedRef<Animated.ScrollView>()
  const { notice, show } = useNotice()
  const form = useCheckedForm(accountDetailsOf(user), findAccountProblems)
  // Either list can be missing from the values; the defaults give AccountItems an array to work
  // with.
  const { addresses = [], avatarId, phoneNumbers = [] } = form.values

  const discard = useUnfinishedAccount(form, user, unfinishedKey)
  // Effect events see the latest props without being dependencies of the effect below. Listed
  // there, a new callback from the parent would close and reopen the form on a mere render.
  const open = useEffectEvent(() => onOpen({ discard, form }))
  const close = useEffectEvent(() => onOpen(null))
  const takePicture = useEffectEvent(picture.giveTo)
  // Runs once for each form. Validating at the start shows problems that were in the record before
  // any edit, and they block saving until they are solved.
  useEffect(() => {
    open()
    // The site's administrators may have left something out.
    form.validateForm()
    // Ties the picture to this form. The returned function ends that tie, and the cleanup calls it
    // before the parent hears that the form is gone.
    const stop = takePicture(form)
    return () => {
      stop()
      close()
    }
  }, [form])

  // A new order comes without a change and is not announced. Otherwise both parts form the key:
  // 'phone' with 'remove' reads `screens.profile.phone.submit.remove`.
  const tell = (kind: 'address' | 'phone', change: ItemChange | undefined) =>
    change && show(t(`screens.profile.${kind}.submit.${change}`), 'success', 3000)
  // Spread into each field. The username sets readOnly after the spread, so it stays locked even
  // for users who may edit the rest.
  const field = { form, readOnly }

  return (
    <>
      <KeyboardAwareScrollView
        ref={(view) => void scroll(view)}
        bottomOffset={20}
        contentContainerStyle={[applyStyle('p-4'), useRoomBelow()]}
        indicatorStyle="white"
        keyboardShouldPersistTaps="handled"
      >
        <Column>
          <ProfileAvatar
            avatarId={avatarId}
            picture={picture}
            readOnly={readOnly}
            onRestore={() => {
              // Both steps are needed: `picture` holds the chosen image, while the form holds the
              // id that gets saved.
              picture.forget()
              form.setFieldValue('avatarId', user.avatarId)
            }}
          />
          <H2 style={applyStyle('pt-4')}>{t('screens.profile.login')}</H2>
          <TextField {...field} name="username" readOnly />
          <TextField {...field} autoComplete="email" inputMode="email" name="emailAddress" />
          <H2 style={applyStyle('pt-8')}>{t('screens.profile.personal')}</H2>
          <TextField {...field} name="firstName" />
          <TextField {...field} name="middleNames" />
          <TextField {...field} name="lastName" />
          <TextField {...field} name="knownAs" />
          <DateOfBirthField {...field} />
          <SexField {...field} />
          <LanguageField {...field} />
          <AccountItems
            Sheet={AddressSheet}
            addText={t('screens.profile.address.add')}
            addTitle={t('screens.profile.address.add-title')}
            describe={(address) => {
              // A type that has no entry here leaves the title undefined, instead of looking up a
              // key that ends in "undefined".
              const kind = ADDRESS_KINDS[address.type]
              return {
                description: describeAddress(address),
                title: kind && t(`screens.profile.address.type.${kind}`),
              }
            }}
            editTitle={(index) => t('screens.profile.address.edit-title', { index })}
            emptyText={t('screens.profile.address.empty')}
            items={addresses}
            readOnly={readOnly}
            scrollableRef={scroll}
            title={t('screens.profile.address.addresses')}
            onChange={(items, change) => {
              form.setFieldValue('addresses', items)
              tell('address', change)
            }}
          />
          <AccountItems
            Sheet={PhoneSheet}
            addText={t('screens.profile.phone.add')}
            addTitle={t('screens.profile.phone.add-title')}
            describe={(phone) => {
              const kind = PHONE_KINDS[phone.type]
              return { description: phoneText(phone), title: kind && t(`screens.profile.phone.type.${kind}`) }
            }}
            editTitle={(index) => t('screens.profile.phone.edit-title', { index })}
            emptyText={t('screens.profile.phone.empty')}
            items={phoneNumbers}
            readOnly={readOnly}
            scrollableRef={scroll}
            title={t('screens.profile.phone.numbers')}
            onChange={(items, change) => {
              form.setFieldValue('phoneNumbers', items)
              tell('phone', change)
            }}
          />
          {!readOnly && <SaveAccount form={form} picture={picture} />}
        </Column>
      </KeyboardAwareScrollView>
      {notice}
    </>
  )
})

interface SaveAccountProps extends Pick<AccountFormProps, 'picture'> {
  form: FormState<AccountDetails>
}

/** The server wants the password with every change. */
const SaveAccount = observer(({ form, picture }: SaveAccountProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const user = useUser()
  const { isOfflineMode } = useOffline()
  const { hide, notice, show } = useNotice()
  const [isAsking, setIsAsking] = useState(false)
  // Without its picture, it would look saved and wouldn't be.
  const canSave = form.dirty && form.errors.size === 0 && !isOfflineMode && !picture.upload?.isUnderWay

  // Clears the message of an earlier failure and validates once more. The dialog opens only if no
  // problem comes back: with one wrong field the count is 1, and `isAsking` stays false.
  const ask = () => {
    hide()
    setIsAsking(Object.keys(form.validateForm()).length === 0)
  }

  // Failures are logged and shown here and not passed on, so the promise that ConfirmPassword
  // receives resolves in either case.
  const save = async (password: string) => {
    // Remembers what was in the form when the request began. Edits made while it runs are
    // recognised by comparing with this object afterwards.
    const details = form.all
    try {
      // A falsy answer is treated like a failed request: the throw leads to the catch below, and
      // nothing is marked as saved.
      if (!(await user.updateAccountSettings(form.changes, password, form.initialValues)))
        throw new Error('The server names no account')
      // Who sees the screen sees that there is nothing left to save. The language may be another one by now.
      announce(i18n.t('screens.form.saved'))
      // Only after success, so that a failed attempt keeps the picture for the next one. Starting
      // from `details` and not from the current values leaves edits made in the meantime unsaved
      // and visible as such.
      picture.forgetSent()
      form.startFrom(details)
      // It may have been changed on another device, too.
      if (user.user && form.all === details) {
        // Reached only if nothing was edited during the request, since the record's values would
        // overwrite such edits. The starting point has to be moved after the values are set, or
        // the form would count as changed again.
        form.setValues(accountDetailsOf(user.user))
        form.startFrom(form.all)
      }
    } catch (error) {
      // If the update itself failed, the form still holds its edits and its old starting point, so
      // the same changes can be sent again.
      logFailure('[PROFILE]', error)
      show(t('screens.profile.error-updating'))
    }
  }

  return (
    <>
      {/* Above the button, which can be pressed again at once. */}
      <View style={applyStyle('w-full h-0 mt-8')}>{notice}</View>
      {isOfflineMode && <OnlyOnline isRow style={applyStyle('mb-4')} />}
      <Button disabled={!canSave} testID="save-button" onPress={ask}>
        {t('screens.profile.save-changes')}
      </Button>
      <ConfirmPassword
        confirmText={t('screens.profile.confirm-changes.password-confirm')}
        description={t('screens.profile.confirm-changes.description')}
        isVisible={isAsking}
        label={t('screens.profile.confirm-changes.password-placeholder')}
        title={t('screens.profile.confirm-changes.title')}
        wrongText={t('screens.profile.confirm-changes.password-incorrect')}
        onClose={() => setIsAsking(false)}
        onConfirmed={save}
      />
    </>
  )
})
