/*
 * Asks for a PIN and hands it to usePin as soon as the last box is filled, with no button to
 * press. The hook decides what the entry means and answers with an error text, and its current
 * style picks the wording, so setting up and confirming can follow each other in the same boxes.
 * The screen keeps just the digits and the error. A change of the route's screenStyle remounts the
 * entry through its key, which drops both.
 */
import { observer } from 'mobx-react-lite'
import { useEffect, useEffectEvent, useState } from 'react'
import { View } from 'react-native'

import { Body, Busy, Dialog, FieldErrorText, H2, TextLink, useAnnouncement } from '@/components'
import { useTranslation } from '@/i18n'
import type { ScreenProps } from '@/navigation'
import { useTheme } from '@/theme'

import { PIN_LENGTH } from '../pinTries'
import { DigitBoxes, noDigits } from './parts/DigitBoxes'
import { SignInFrame } from './parts/SignInFrame'
import { usePin } from './pin/usePin'

/**
 * One entry for each style that usePin can report. Where there is no second paragraph, detail is
 * written out as undefined so that texts.detail can be read for each style.
 */
const TEXTS = {
  setup: {
    busy: 'screens.pin.saving',
    title: 'screens.pin.setup-pin-title',
    description: 'screens.pin.setup-pin-description',
    detail: 'screens.pin.setup-pin-description-2',
    question: 'screens.pin.forgot-pin',
    wayOut: 'screens.pin.sign-in-with-password',
  },
  confirm: {
    busy: 'screens.pin.saving',
    title: 'screens.pin.confirm-pin-title',
    description: 'screens.pin.confirm-pin-description',
    detail: 'screens.pin.confirm-pin-description-2',
    question: 'screens.pin.made-an-error',
    wayOut: 'screens.pin.restart',
  },
  verify: {
    busy: 'screens.pin.logging-in',
    title: 'screens.pin.verify-pin-title',
    description: 'screens.pin.verify-pin-description',
    detail: undefined,
    question: 'screens.pin.forgot-pin',
    wayOut: 'screens.pin.sign-in-with-password',
  },
  kiosk: {
    busy: 'screens.pin.unlocking',
    title: 'screens.pin.kiosk-pin-title',
    description: 'screens.pin.kiosk-pin-description',
    detail: undefined,
    question: 'screens.pin.forgot-pin',
    wayOut: 'screens.pin.reset-with-password',
  },
} as const

const NO_PIN = noDigits(PIN_LENGTH)

const PINEntry = observer((props: ScreenProps<'PIN'>) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const [digits, setDigits] = useState(NO_PIN)
  // The setter also goes to usePin, so the hook can report an error outside the answer of enter.
  const [error, setError] = useState('')
  const { enter, isBusy, isLocked, leave, run, stop, style } = usePin(props, setError)
  const isComplete = digits.every(Boolean)
  // The wording follows the hook's style and not the route's screenStyle, because confirm comes up
  // without a new route.
  const texts = TEXTS[style]
  // The boxes are the same ones, and empty again.
  useAnnouncement(style === 'confirm' ? t(texts.title) : undefined)
  // In the middle of a sign-in there is nothing to go back to.
  const { pinConfiguredOnLogin, screenStyle } = props.route.params
  // When verifying, one can go back unless a check is running. For the other purposes it depends
  // on the route alone: with pinConfiguredOnLogin set there is no back button.
  const canGoBack = screenStyle === 'verify' ? !isBusy : !pinConfiguredOnLogin

  // An effect event, so that it reads the digits and enter of the latest render while the effect
  // watches isComplete alone.
  const submit = useEffectEvent(() =>
    run(async () => {
      // Emptying the boxes turns isComplete false, so the next full entry turns it true again and
      // submits. Without this a second PIN would never be sent. The line below still has the full
      // PIN, because digits belongs to the render that started the submit.
      setDigits(NO_PIN)
      // An empty text means that there is no error, which is also what hasError tests.
      setError(await enter(digits.join('')))
    }),
  )
  useEffect(() => {
    // This fires on the change to complete and not on each digit, so one full entry is submitted
    // once. Unlike the code screen it doesn't wait.
    if (isComplete) void submit()
  }, [isComplete])

  // Leads out of the current style, for instance from confirming back to the start. Digits and
  // error go first, so nothing of the old entry shows up in what follows.
  const takeWayOut = () =>
    run(async () => {
      setDigits(NO_PIN)
      setError('')
      await leave()
    })

  return (
    <SignInFrame ignoresHardwareBack name="PIN" onPressBack={canGoBack ? props.navigation.goBack : undefined}>
      <View style={applyStyle('items-center gap-2 py-4')}>
        <H2 style={applyStyle('text-center')}>{t(texts.title)}</H2>
        <Dialog style={applyStyle('text-center')}>{t(texts.description)}</Dialog>
        {texts.detail && <Body style={applyStyle('text-center')}>{t(texts.detail)}</Body>}
      </View>
      {isBusy ? (
        <Busy text={t(texts.busy)} onGiveUp={stop} />
      ) : (
        <>
          <DigitBoxes
            digits={digits}
            hasError={error !== ''}
            isSecret
            label={t('screens.pin.title')}
            name="pin"
            readOnly={isLocked}
            setDigits={(change) => {
              // The first change after an error removes it, so the text always belongs to the last
              // entry.
              setError('')
              setDigits(change)
            }}
          />
          <View style={applyStyle('min-h-16 justify-center')}>
            <FieldErrorText error={error} style={applyStyle('text-center')} />
          </View>
          <View style={applyStyle('items-center gap-1')}>
            <Body>{t(texts.question)}</Body>
            <Body>
              <TextLink onPress={takeWayOut}>{t(texts.wayOut)}</TextLink>
            </Body>
          </View>
        </>
      )}
    </SignInFrame>
  )
})

/** Everything that a PIN of four digits does. It begins anew for each purpose. */
export const PINScreen = (props: ScreenProps<'PIN'>) => <PINEntry key={props.route.params.screenStyle} {...props} />
