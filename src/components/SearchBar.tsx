import { useState } from 'react'

import { useTranslation } from '@/i18n'

import { TextArea, type TextAreaProps } from './TextArea'

interface SearchBarProps extends Omit<TextAreaProps, 'inputRef'> {
  ref?: TextAreaProps['inputRef']
  /** The text to start with. A new one replaces what was typed. */
  value?: string
  handleSearch?: () => void
  /** Without it the clear button does nothing. */
  handleClear?: () => void
}

export const SearchBar = ({
  ref,
  defaultValue = '',
  value = defaultValue,
  handleSearch,
  handleClear,
  onChangeText,
  ...textArea
}: SearchBarProps) => {
  const { t } = useTranslation()
  const [given, setGiven] = useState(value)
  const [text, setText] = useState(value)
  if (value !== given) {
    setGiven(value)
    setText(value)
  }

  return (
    <TextArea
      inputRef={ref}
      leftIcon="magnify"
      leftIconOnPress={handleSearch}
      placeholder={t('screens.recent-activity.search')}
      rightIcon={text ? 'close-circle' : undefined}
      rightIconOnPress={() => {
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
      {...textArea}
    />
  )
}
