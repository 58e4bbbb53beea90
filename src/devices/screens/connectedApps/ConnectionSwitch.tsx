import { useState } from 'react'

import { Button, FieldErrorText, ListItem, Modal } from '@/components'
import { useTranslation } from '@/i18n'
import { getTranslatedErrorMessage } from '@/session'

interface ConnectionSwitchProps {
  /** What the vendor's app is called. */
  vendor: string
  /** Rejects as long as there is a connection. Once there is none, this switch isn't shown any more. */
  onDisable: () => Promise<void>
}

/** Stands for a connection that there is, and asks before it ends it. */
export const ConnectionSwitch = ({ vendor, onDisable }: ConnectionSwitchProps) => {
  const { t } = useTranslation()
  const [isAsking, setIsAsking] = useState(false)
  const [isBusy, setIsBusy] = useState(false)
  const [error, setError] = useState('')

  const disable = async () => {
    setIsBusy(true)
    setError('')
    try {
      await onDisable()
    } catch (failure) {
      setError(getTranslatedErrorMessage(failure))
    } finally {
      setIsBusy(false)
    }
  }
  const close = () => setIsAsking(false)

  return (
    <>
      <ListItem
        rightElement="switch"
        rightElementValue
        title={t('screens.connected-app-auth-setup-permissions-screen.enable', { vendor })}
        onPress={() => setIsAsking(true)}
      />
      <Modal
        description={t('screens.connected-app-auth-setup-permissions-screen.disable-description', { vendor })}
        handleClose={close}
        isVisible={isAsking}
        title={t('screens.connected-app-auth-setup-permissions-screen.disable-title', { vendor })}
      >
        <FieldErrorText error={error} />
        <Button type="outline" onPress={close}>
          {t('screens.connected-app-auth-setup-permissions-screen.disable-return-button')}
        </Button>
        <Button disabled={isBusy} type="danger" onPress={disable}>
          {t('screens.connected-app-auth-setup-permissions-screen.disable-disable-button')}
        </Button>
      </Modal>
    </>
  )
}
