import { type ComponentRef, memo, type ReactNode, type Ref, useContext, useId, useRef, useState } from 'react'
import {
  type StyleProp,
  Text,
  TextInput,
  type TextInputProps,
  type TextStyle,
  useWindowDimensions,
  View,
  type ViewInstance,
  type ViewStyle,
} from 'react-native'
import { TextInput as TextInputAmongGestures } from 'react-native-gesture-handler'

import { device } from '@/platform/device'
import { styled, useTheme } from '@/theme'

import { TypingContext } from './BottomSheet/useKeyboardRoom'
import { stayAt } from './focus'
import { Icon, type IconName } from './Icon'
import { useIconLabel } from './iconLabel'
import { InputNotesContext, useInputNotes } from './InputNotes'
import { keepsFocus } from './keepsFocus'
import { noOutline } from './noOutline'
import { usePlainDigits } from './plainDigits'
import { selectOnFocus } from './selectOnFocus'
import { Body } from './texts'
import { Touchable, type TouchableProps } from './Touchable'

export interface TextAreaProps extends Omit<TextInputProps, 'style'> {
  inputRef?: Ref<ComponentRef<typeof TextInput>> | undefined
  leftIcon?: IconName | undefined
  leftIconOnPress?: (() => void) | undefined
  /** Stands in the place of the left icon. */
  leftPrefix?: string | undefined
  /** The same, for more than a text. */
  leftElement?: ReactNode
  rightIcon?: IconName | undefined
  /** Also called for the error's icon, which takes the place of the right one. */
  rightIconOnPress?: (() => void) | undefined
  /** The right icon tells more than the error's would. */
  keepsRightIcon?: boolean | undefined
  showRightIconOnFocus?: boolean | undefined
  /** Style of the box; that of the text is `inputStyle`. */
  style?: StyleProp<ViewStyle>
  inputStyle?: StyleProp<TextStyle>
  hasError?: boolean | undefined
  hideErrorIcon?: boolean | undefined
}

// The margin makes up for the thicker border that the focus brings, so that nothing moves.
const Box = styled(View, 'flex-row items-center rounded-md m-[1px] px-3 bg-grayscale-900 border border-grayscale-600', {
  isFocused: 'border-2 border-grayscale-100 m-0',
  hasError: 'border-danger-300',
  isFocusedError: 'border-2 border-danger-500',
  isReadOnly: 'bg-grayscale-900 border-grayscale-800',
  isMultiline: 'm-0',
})

const Prefix = styled(Body, 'text-grayscale-400')

/** Phones do so by themselves. */
const GROWS_IN_BROWSERS: object = { fieldSizing: 'content' }

const UNSEEN = { height: 1, opacity: 0, position: 'absolute', width: 1 } as const

/**
 * Android reads a filled input's text in the place of its `aria-label`, and beside that of a view that names it. Screen
 * readers get that view only if it is important to them. They don't stop at this one by itself, as nobody can see it.
 */
function useSpokenName(name: string | undefined) {
  const id = useId()
  if (device.platform !== 'android' || !name) return {}
  return {
    text: (
      <Text importantForAccessibility="yes" nativeID={id} style={UNSEEN}>
        {name}
      </Text>
    ),
    props: { accessibilityLabelledBy: id, 'aria-label': undefined },
  }
}

interface IconButtonProps extends Omit<TouchableProps, 'style'> {
  icon: IconName
  /** Names what a press does, where the icon shows something else. */
  action?: IconName | undefined
  /** The input's name: a form can have several with the same button. */
  of: string | undefined
  color: string
  style?: StyleProp<ViewStyle>
}

const IconButton = ({ icon, action = icon, of, color, ...touchable }: IconButtonProps) => {
  const { applyStyle, getSize } = useTheme()
  const iconLabel = useIconLabel()
  const picture = <Icon color={color} name={icon} size={getSize(device.isTablet ? 'text-2xl' : 'text-xl')} />
  // The input itself says that it's wrong, and the text below it why.
  if (!touchable.onPress) {
    return (
      <View style={touchable.style} testID={touchable.testID}>
        {picture}
      </View>
    )
  }
  return (
    <Touchable
      aria-label={[iconLabel(action), of].filter(Boolean).join(', ')}
      hitSlop={applyStyle('inset-3')}
      {...keepsFocus}
      {...touchable}
    >
      {picture}
    </Touchable>
  )
}

/** The app's text input, of one line or of several. */
export const TextArea = memo(function TextArea({
  testID,
  inputRef,
  leftIcon,
  leftIconOnPress,
  leftPrefix,
  leftElement = leftPrefix ? <Prefix>{leftPrefix}</Prefix> : undefined,
  rightIcon,
  rightIconOnPress,
  keepsRightIcon = false,
  showRightIconOnFocus = false,
  style,
  inputStyle,
  onFocus,
  onBlur,
  multiline = false,
  numberOfLines = 5,
  hasError: ownError,
  hideErrorIcon = false,
  readOnly = false,
  pointerEvents,
  'aria-label': ownLabel,
  ...input
}: TextAreaProps) {
  const box = useRef<ViewInstance>(null)
  const notes = useInputNotes('textbox', ownLabel)
  const { hasError: isWrong = false, label } = useContext(InputNotesContext)
  const name = ownLabel ?? label
  const spokenName = useSpokenName(name)
  const hasError = ownError ?? isWrong
  const { applyStyle, getColor, getSize } = useTheme()
  // Draws it again when the user changes the size of texts.
  useWindowDimensions()
  const [isFocused, setFocused] = useState(false)
  const selection = readOnly ? undefined : selectOnFocus(input, isFocused)
  const plainDigits = usePlainDigits(input, isFocused)

  // What can't be typed in can't be scrolled: on Android not at all, and a single line nowhere. So the box grows with it.
  const growsWithText = multiline && readOnly && (device.platform !== 'ios' || numberOfLines === 1)
  const height = getSize('leading-5') * device.fontScale * (numberOfLines + 1)
  const heightStyle = multiline && (growsWithText ? { minHeight: height } : { height })

  const hasLeftSlot = Boolean(leftElement ?? leftIcon)
  const hasRightSlot = Boolean(rightIcon) || (hasError && !hideErrorIcon)
  const isRightSlotShown = hasRightSlot && (hasError || !showRightIconOnFocus || isFocused)
  const iconColor = getColor('text-grayscale-400')

  const isTypingInSheet = useContext(TypingContext)
  // A long text would drag the sheet in place of scrolling.
  const isDraggedAround = isTypingInSheet && device.platform !== 'web'
  // oxlint-disable-next-line typescript/no-unsafe-type-assertion -- only the type of the reference is another
  const Input = (isDraggedAround ? TextInputAmongGestures : TextInput) as typeof TextInput

  return (
    <Box
      ref={box}
      hasError={hasError}
      isFocused={isFocused}
      isFocusedError={isFocused && hasError}
      isMultiline={multiline}
      isReadOnly={readOnly}
      style={[heightStyle, style]}
    >
      {leftElement ??
        (leftIcon && (
          <IconButton
            color={iconColor}
            disabled={pointerEvents === 'none'}
            icon={leftIcon}
            of={name}
            onPress={leftIconOnPress}
          />
        ))}
      {spokenName.text}
      <Input
        // Several lines are for prose. A single one may hold a name, a number or an address.
        autoCapitalize={multiline ? 'sentences' : 'none'}
        autoComplete="off"
        autoCorrect={multiline}
        hitSlop={applyStyle('inset-3')}
        multiline={multiline}
        numberOfLines={multiline ? (growsWithText ? undefined : numberOfLines) : 1}
        placeholderTextColor={iconColor}
        pointerEvents={pointerEvents}
        readOnly={readOnly}
        ref={inputRef}
        selectionColor={getColor('text-brand-500')}
        testID={testID}
        textAlignVertical={multiline ? 'top' : 'auto'}
        underlineColorAndroid="transparent"
        {...notes}
        {...spokenName.props}
        {...input}
        {...plainDigits}
        {...selection?.props}
        onBlur={(event) => {
          setFocused(false)
          isTypingInSheet?.set(false)
          onBlur?.(event)
        }}
        onFocus={(event) => {
          setFocused(true)
          selection?.select(event)
          isTypingInSheet?.set(true)
          onFocus?.(event)
        }}
        style={[
          applyStyle('flex-1 min-w-0 h-full py-3 text-base md:text-lg leading-5 font-normal text-grayscale-100'),
          // What was entered can be read even when it can't be changed.
          readOnly && applyStyle('text-grayscale-300'),
          growsWithText && device.platform === 'web' && GROWS_IN_BROWSERS,
          hasLeftSlot && applyStyle('pl-2'),
          hasRightSlot && applyStyle('pr-2'),
          noOutline,
          inputStyle,
        ]}
      />
      {isRightSlotShown && (
        <IconButton
          color={hasError ? getColor('text-danger-500') : iconColor}
          action={rightIcon}
          icon={rightIcon && (keepsRightIcon || !hasError) ? rightIcon : 'alert-circle-outline'}
          of={name}
          onPress={
            rightIconOnPress &&
            (() => {
              rightIconOnPress()
              stayAt(box.current)
            })
          }
          // Beside the first line.
          style={multiline && applyStyle('self-start pt-3')}
          testID={testID && `${testID}-right-button`}
        />
      )}
    </Box>
  )
})
