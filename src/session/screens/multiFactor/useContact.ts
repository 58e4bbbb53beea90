import { useState } from 'react'

import { track } from '@/analytics'
import { HierarchyOfTrust, type PhoneRecord } from '@/api'
import { useTranslation } from '@/i18n'
import { useAppNavigation } from '@/navigation'

import { useMFA } from '../../useMFA'
import { useOnOpen } from '../parts/useOnOpen'
import { useStep } from '../parts/useStep'

/** By the name that the screen has in the catalogue. */
const CHANNELS = {
  'mfa-setup-email': { channel: HierarchyOfTrust.EMAIL, method: 'Email' },
  'mfa-setup-sms': { channel: HierarchyOfTrust.SMS, method: 'SMS' },
} as const

/** The address or the number that the server has for codes, and changing it. */
export function useContact(screen: keyof typeof CHANNELS) {
  const { channel, method } = CHANNELS[screen]
  const { fetchObfuscatedDetails, initiateMFA, updateMFAContactDetails } = useMFA()
  const navigation = useAppNavigation()
  const { t } = useTranslation()
  const { giveUp, isBusy, notice, run, whileWanted } = useStep()
  /** As the server shows it. */
  const [masked, setMasked] = useState<string | null>(null)
  const [isUpdating, setIsUpdating] = useState(false)
  const [typed, setTyped] = useState('')
  const [error, setError] = useState('')

  const type = (text: string) => {
    setError('')
    setTyped(text)
  }
  const fetchMasked = async () => {
    const details = await fetchObfuscatedDetails(channel)
    setMasked(details)
    setIsUpdating(!details)
  }
  useOnOpen(() => run(fetchMasked))

  return {
    error,
    giveUp,
    isBusy,
    isUpdating,
    masked,
    notice,
    screen,
    /** The new address or number. */
    typed,

    type,
    refuse: setError,

    startUpdate: () => {
      type('')
      setIsUpdating(true)
    },

    cancelUpdate: () => {
      setError('')
      if (masked) setIsUpdating(false)
      else navigation.navigate('MFASelection')
    },

    confirm: () =>
      run(async () => {
        await whileWanted(updateMFAContactDetails())
        await whileWanted(initiateMFA(true))
        track('MFA Setup', { MFAMethod: method })
        if (navigation.isFocused()) navigation.navigate('MFACode', { mode: channel, setup: true })
      }),

    update: (emailAddress?: string, number?: PhoneRecord) =>
      run(async () => {
        if (await whileWanted(updateMFAContactDetails(emailAddress, number))) await fetchMasked()
        else setError(t(`screens.${screen}.error-updating`))
      }),
  }
}
