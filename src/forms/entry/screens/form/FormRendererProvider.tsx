/*
 * Builds one `OpenForm` from the session, offline, upload and calculation objects, and offers it
 * to the components below through a context. The exported provider only passes its props to an
 * inner holder keyed by `formId`, so a new id makes React unmount that holder and mount a fresh
 * one. The holder loads its form once mounted and closes it on unmounting. The hooks read the form
 * back from the context.
 */
import { useRoute } from '@react-navigation/native'
import { createContext, type PropsWithChildren, useContext, useEffect, useEffectEvent, useState } from 'react'

import { FormType } from '@/api'
import { useUploadManager } from '@/files'
import { createTranslatorFunction } from '@/forms/engine'
import { useAppNavigation } from '@/navigation'
import { useOffline, useOfflineForms, useOfflineQueue } from '@/offline'
import { useAccounts, useUser } from '@/session'

import { useCalculations } from '../../calculations'
import { useForms } from '../../lists'
import type { FormRequest } from '../../open/formRequest'
import { OpenForm } from '../../open/OpenForm'

/**
 * Used for the context's default value, so `useFormRenderer` returns an `OpenForm` outside a
 * provider too, and callers needn't check for null.
 */
const nothing = { formId: -1, formType: FormType.EVENT, formIsReadOnly: false, isOfflineEntry: false }

export const FormRendererContext = createContext(new OpenForm(nothing, null, null))

/** The form that is open around the caller. */
export const useFormRenderer = () => useContext(FormRendererContext)

/** Translates the texts of the open form's own definition. */
export const useFormTranslator = () => createTranslatorFunction(useFormRenderer().viewModel?.i18n)

type RendererProps = PropsWithChildren<
  Omit<FormRequest, 'formType' | 'isOfflineEntry'> & Partial<Pick<FormRequest, 'formType' | 'isOfflineEntry'>>
>

/** Opens a form, and another one when `formId` changes. Its other props count only then. */
export const FormRendererProvider = (props: RendererProps) => <OpenFormHolder key={props.formId} {...props} />

const OpenFormHolder = ({ children, formType = FormType.EVENT, isOfflineEntry = false, ...request }: RendererProps) => {
  const [user, accounts, offline, offlineForms] = [useUser(), useAccounts(), useOffline(), useOfflineForms()]
  const [forms, calculations, uploads, queue] = [useForms(), useCalculations(), useUploadManager(), useOfflineQueue()]
  const navigation = useAppNavigation()
  const route = useRoute()
  // The initializer runs at mount only, so later values of the props or hooks don't reach this
  // `OpenForm`.
  const [openForm] = useState(
    () =>
      new OpenForm(
        { ...request, formType, isOfflineEntry },
        { user, accounts, offline, offlineForms, queue, forms, uploads },
        calculations,
      ),
  )

  // An effect event sees the route as it is when the name arrives, without making the route a
  // dependency that would close and reload the form.
  const nameRoute = useEffectEvent((formName: string) => {
    // `Object` turns missing params into an empty object, so the destructuring can't throw. A name
    // that the route already has is kept.
    const { formName: known } = Object(route.params)
    if (!known) navigation.setParams({ formName })
  })
  useEffect(() => {
    void openForm.load((name) => nameRoute(name))
    return () => openForm.close()
  }, [openForm])

  return <FormRendererContext value={openForm}>{children}</FormRendererContext>
}
