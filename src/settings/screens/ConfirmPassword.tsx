/*
 * Asks for a password in a dialog, has it verified and only then runs the caller's action.
 * ConfirmPassword is the frame, while Question holds the typed text, the error and the busy state.
 * A right password leads to onConfirmed and then onClose. A wrong one or a failure keeps the
 * dialog open with a text, and a failure may also bring a way on, which takes the place of the
 * confirm button.
 */
import { type ReactNode, useEffect, useRef, useState } from 'react'

import { Button, LabeledInput, Modal, TextArea, useReturn, useWayOn, type WayOn } from '@/components'
import { useTranslation } from '@/i18n'
import { getTranslatedErrorMessage, useUser } from '@/session'

interface QuestionProps {
  /** What the password field is called, and what is said of a wrong one. */
  label: string
  wrongText: string
  confirmText: string
  /** Runs to its end before the dialog closes. */
  onConfirmed: (password: string) => Promise<unknown>
  /**
   * Runs on cancelling, on closing the frame, after a success and before a way on is taken.
   */
  onClose: () => void
  children?: ReactNode
}

/**
 * The frame keeps these props for itself and passes the others to Question.
 */
interface ConfirmPasswordProps extends QuestionProps {
  isVisible: boolean
  title: string
  description: string
}

/** Asks for the password before something that only the account's own user may do. */
export const ConfirmPassword = ({ isVisible, title, description, ...question }: ConfirmPasswordProps) => (
  <Modal description={description} handleClose={question.onClose} isVisible={isVisible} title={title}>
    <Question {...question} />
  </Modal>
)

const Question = ({ label, wrongText, confirmText, onConfirmed, onClose, children }: QuestionProps) => {
  const { t } = useTranslation()
  const findWayOn = useWayOn()
  const user = useUser()
  const [password, setPassword] = useState('')
  const [error, setError] = useState('')
  const [wayOn, setWayOn] = useState<WayOn>()
  const [isBusy, setIsBusy] = useState(false)
  const places = useReturn(error !== '')
  // A ref, because confirm has to see the present value after its await, not that of the render it
  // was made in.
  const isOpen = useRef(false)
  // Set in the effect and not only as a first value, so it is right again when React repeats an
  // effect after its cleanup, as strict mode does.
  useEffect(() => {
    isOpen.current = true
    return () => {
      isOpen.current = false
    }
  }, [])

  const confirm = async () => {
    // The keyboard's submit gets here without the button, so an empty field and a second press are
    // stopped here.
    if (!password || isBusy) return
    setIsBusy(true)
    setError('')
    try {
      const isRight = await user.verifyPassword(password)
      // Whoever has closed the dialog doesn't want it any more.
      if (!isOpen.current) return
      if (isRight) {
        // If the action rejects, onClose is skipped and the catch below shows the error in the
        // open dialog.
        await onConfirmed(password)
        onClose()
      } else {
        setError(wrongText)
      }
    } catch (failure) {
      setError(getTranslatedErrorMessage(failure))
      // When no way on is found, the confirm button stays for another try.
      setWayOn(findWayOn(failure))
    } finally {
      // Runs after the early return as well, so no path leaves the button disabled.
      setIsBusy(false)
    }
  }

  return (
    <>
      {children}
      <LabeledInput error={error} hidesLabel label={label} places={places}>
        <TextArea
          autoFocus
          placeholder={label}
          returnKeyType="go"
          secureTextEntry
          submitBehavior="submit"
          testID="confirm-password-field"
          value={password}
          onChangeText={(text) => {
            setError('')
            setPassword(text)
          }}
          onSubmitEditing={confirm}
        />
      </LabeledInput>
      {wayOn ? (
        <Button
          onPress={() => {
            // The dialog closes first, so it isn't left standing over what the way on opens.
            onClose()
            void wayOn.onPress()
          }}
        >
          {wayOn.text}
        </Button>
      ) : (
        <Button disabled={isBusy} testID="confirm-password-button" onPress={confirm}>
          {confirmText}
        </Button>
      )}
      <Button type="outline" onPress={onClose}>
        {t('screens.security.confirm-password-cancel')}
      </Button>
    </>
  )
}
