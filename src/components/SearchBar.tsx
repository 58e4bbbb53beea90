/*
 * Wraps the text area as a search input that keeps its own text. Typing changes that text first
 * and is then passed on, while a new `value` from the caller overrides it. The measured width
 * decides how large the placeholder may be.
 */
import { useState } from 'react'

import { useTranslation } from '@/i18n'
import { device } from '@/platform/device'
import { useTheme } from '@/theme'

import { fittingSize } from './fittingSize'
import { TextArea, type TextAreaProps } from './TextArea'

interface SearchBarProps extends Omit<TextAreaProps, 'inputRef'> {
  ref?: TextAreaProps['inputRef']
  /** The text to start with. A new one replaces what was typed. */
  value?: string
  handleSearch?: () => void
  /** Without it the clear button does nothing. */
  handleClear?: () => void
}

const SMALLEST_PLACEHOLDER = 12
const PADDING = 8

export const SearchBar = ({
  ref,
  defaultValue = '',
  value = defaultValue,
  handleSearch,
  handleClear,
  onChangeText,
  placeholder: ownPlaceholder,
  ...textArea
}: SearchBarProps) => {
  const { t } = useTranslation()
  const { getSize } = useTheme()
  const [width, setWidth] = useState(Infinity)
  const [given, setGiven] = useState(value)
  const [text, setText] = useState(value)
  // Compared while rendering, so the old text is never drawn beside a new `value`. `given` must be
  // updated too, or every render would set state again.
  if (value !== given) {
    setGiven(value)
    setText(value)
  }

  const placeholder = ownPlaceholder ?? t('screens.recent-activity.search')
  const most = getSize(device.isTablet ? 'text-lg' : 'text-base')
  // The placeholder is fitted only while the input is empty; typed text has the full size.
  const fontSize = text
    ? most
    : fittingSize(placeholder, { least: SMALLEST_PLACEHOLDER, letterWidth: 0.5, most, width })
  return (
    <TextArea
      inputRef={ref}
      inputStyle={{ fontSize }}
      leftIcon="magnify"
      leftIconOnPress={handleSearch}
      placeholder={placeholder}
      rightIcon={text ? 'close-circle' : undefined}
      rightIconOnPress={() => {
        // Clearing doesn't go through `onChangeText`; the caller hears of it from `handleClear`
        // alone.
        if (!handleClear) return
        setText('')
        handleClear()
      }}
      testID="search-bar"
      value={text}
      onChangeText={(typed) => {
        setText(typed)
        onChangeText?.(typed)
      }}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width - PADDING)}
      {...textArea}
    />
  )
}
