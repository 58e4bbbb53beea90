import { type PropsWithChildren, type ReactNode, type RefObject, useId, useMemo } from 'react'
import { type HostInstance, type StyleProp, View, type ViewInstance, type ViewStyle } from 'react-native'

import { useTranslation } from '@/i18n'
import { useTheme } from '@/theme'

import { FieldErrorText, type FieldErrorTextProps } from './FieldErrorText'
import { InputNotesContext } from './InputNotes'
import { Body, Label } from './texts'

/** A view with something to enter, and what names it. */
export interface FocusPlaces {
  view: RefObject<ViewInstance | null>
  name: RefObject<HostInstance | null>
}

interface LabeledInputProps extends PropsWithChildren, Pick<FieldErrorTextProps, 'comesIntoView' | 'error'> {
  label: string
  /** The input shows the label itself. */
  hidesLabel?: boolean | undefined
  /** Gets a star and has to be answered. */
  isRequired?: boolean | undefined
  /** Stands at the end of the label. */
  aside?: ReactNode
  /** Stands between the label and the input. */
  instructions?: ReactNode
  /** Why nobody can enter a value. Only screen readers say it, as long as others see it by the input itself. */
  lockReason?: string | undefined
  showsLockReason?: boolean | undefined
  /** With it, `useReturn` leads the focus here. */
  places?: FocusPlaces | undefined
  style?: StyleProp<ViewStyle>
  testID?: string | undefined
}

/** Browsers still find the text that an input refers to. */
const HIDDEN = { display: 'none' } as const

/**
 * An input with its label above it and what is wrong with it below. For those who hear the screen, too, both belong to
 * it: the inputs of this folder take their name, and whether they are required or wrong, from here.
 */
export const LabeledInput = ({
  label,
  hidesLabel = false,
  isRequired = false,
  aside,
  instructions,
  error,
  comesIntoView,
  lockReason,
  showsLockReason = false,
  places,
  style,
  testID,
  children,
}: LabeledInputProps) => {
  const { applyStyle } = useTheme()
  const { t } = useTranslation()
  const noteId = useId()
  const requiredLabel = isRequired ? t('models.form-screen-view.is-required', { fieldName: label }) : undefined
  const hasError = Boolean(error)
  const note = error || lockReason
  const notes = useMemo(
    () => ({ label, requiredLabel, hasError, note, noteId }),
    [hasError, label, note, noteId, requiredLabel],
  )

  return (
    <View ref={places?.view} style={[applyStyle('w-full'), style]} testID={testID}>
      {!hidesLabel && (
        <View style={applyStyle('flex-row justify-between mb-2')}>
          <Label ref={places?.name} style={applyStyle('flex-1')}>
            {isRequired ? `${label} *` : label}
          </Label>
          {aside}
        </View>
      )}
      {instructions}
      <InputNotesContext value={notes}>{children}</InputNotesContext>
      <FieldErrorText comesIntoView={comesIntoView} error={error} id={noteId} />
      {lockReason && !error && (
        <Body id={noteId} style={showsLockReason ? applyStyle('mt-1') : HIDDEN}>
          {lockReason}
        </Body>
      )}
    </View>
  )
}
