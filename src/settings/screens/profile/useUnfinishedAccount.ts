/*
 * Stores the changes to the profile form while they are made, and puts them back when the form is
 * shown again. Without a given key it asks about earlier changes; going on with those switches the
 * key, which runs the restoring effect again. The function that it returns removes what is stored.
 */
import { reaction } from 'mobx'
import { useEffect, useEffectEvent, useState } from 'react'

import { FormType, type UserRecord } from '@/api'
import type { FormState } from '@/forms/entry'
import { fullName } from '@/groups'
import { useTranslation } from '@/i18n'
import { useKioskMode } from '@/kiosk'
import { useUnfinishedForms } from '@/offline'
import { rebaseAccountChanges } from '@/session'
import { ACCOUNT_FORM, type UnfinishedKey, useSecureStorage } from '@/storage'

import type { AccountDetails } from '../../accountDetails'

/** Whatever form of the profile is shown. */
export interface Changeable {
  readonly form: { readonly dirty: boolean }
  /** The user doesn't want to keep what they have typed. */
  readonly discard: () => void
}

/** Keeps what users change of their own account until it is saved or discarded, as `useUnfinished` does with entries. */
export function useUnfinishedAccount(form: FormState<AccountDetails>, user: UserRecord, givenKey?: UnfinishedKey) {
  const { t } = useTranslation()
  const unfinished = useUnfinishedForms()
  const [{ isKiosk }, current] = [useKioskMode(), useSecureStorage()]
  // The storage of the first render is kept, so changes can't end up in another one later. In
  // kiosk mode it is null, and nothing is stored or restored.
  const [storage] = useState(isKiosk ? null : current.storage)
  const [key, setKey] = useState<UnfinishedKey>(() => givenKey ?? `unfinished/${Date.now()}`)

  const askForEarlier = useEffectEvent(() => {
    const isMeant = ({ params }: { params: { formId: number } }) => params.formId === ACCOUNT_FORM
    if (!givenKey) unfinished.ask({ isMeant, goOn: (_, earlierKey) => setKey(earlierKey) })
  })
  useEffect(() => askForEarlier(), [])

  const keep = useEffectEvent(() => {
    const formName = t('screens.settings.account-settings.title')
    const params = {
      formId: ACCOUNT_FORM,
      formName,
      formType: FormType.PROFILE,
      userId: user.id,
      isOfflineEntry: false,
    }
    const { changes, dirty, initialValues: saw } = form
    // `saw` holds the values that the changes were made to, which `rebaseAccountChanges` needs
    // when the account has other values by then.
    if (dirty) storage?.set(key, { athletes: [fullName(user)], changes, params, saw })
    else storage?.remove(key)
  })
  useEffect(() => {
    // Restoring comes before the reaction starts. A reaction doesn't run for what it finds at
    // first, so restored changes aren't written straight back.
    const left = storage?.get(key)
    if (left && 'changes' in left) {
      form.setValues(rebaseAccountChanges(left.changes, left.saw ?? {}, form.initialValues))
    }
    const letGo = unfinished.hold(key)
    const stop = reaction(
      () => form.changes,
      () => keep(),
    )
    // The key is let go, but what is stored under it stays for the next time.
    return () => {
      stop()
      letGo()
    }
  }, [form, key, storage, unfinished])

  return () => storage?.remove(key)
}
