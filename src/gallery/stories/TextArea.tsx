/*
 * Shows the text area in ten settings as a list of sections, one field to a section. A small
 * builder turns a title and a set of props into a section, and the list draws the title as its
 * header. Most settings are fixed props; clearing, searching and hiding a password need state,
 * which sits in two hooks and in the story itself.
 */
import { type ComponentRef, type ComponentType, type ReactNode, useRef, useState } from 'react'
import type { TextInput } from 'react-native'

import { AnimatedSectionList, Body, FieldErrorText, H3, type Section, TextArea } from '@/components'
import { ThemeProvider, useTheme } from '@/theme'

import { lorem } from '../lorem'

type TextAreaProps = Parameters<typeof TextArea>[0]

/**
 * Story is rendered as an element, so its hooks run below the provider and useTheme in the story
 * reads this theme.
 */
const OwnTheme = (Story: ComponentType) => (
  <ThemeProvider>
    <Story />
  </ThemeProvider>
)

export default { title: 'Text Area', component: TextArea, decorators: [OwnTheme] }

/**
 * The field keeps its own text, since it gets a defaultValue and no value. It is therefore emptied
 * through the ref, and the state records only whether there is text, which decides if the clear
 * icon is shown.
 */
const useClearableText = (): TextAreaProps => {
  const input = useRef<ComponentRef<typeof TextInput>>(null)
  const [hasText, setHasText] = useState(true)
  return {
    defaultValue: 'Default value',
    inputRef: input,
    rightIcon: hasText ? 'close-circle' : undefined,
    rightIconOnPress: () => {
      input.current?.clear()
      setHasText(false)
    },
    showRightIconOnFocus: true,
    onChangeText: (text) => setHasText(text !== ''),
  }
}

const usePassword = (): TextAreaProps => {
  // One flag drives both the icon and secureTextEntry, so the two can't disagree.
  const [isHidden, setHidden] = useState(true)
  return {
    placeholder: 'Enter your password',
    rightIcon: isHidden ? 'eye-off-outline' : 'eye-outline',
    rightIconOnPress: () => setHidden(!isHidden),
    secureTextEntry: isHidden,
    textContentType: 'password',
  }
}

const PARAGRAPH: TextAreaProps = {
  defaultValue: lorem(214),
  multiline: true,
  placeholder: 'This is a paragraph field',
}

export const TextAreaComponents = (args: TextAreaProps) => {
  const { applyStyle } = useTheme()
  const [search, setSearch] = useState('')
  const clearable = useClearableText()
  const password = usePassword()

  /** A section with one text area, and with what belongs under it. */
  const section = (title: string, textArea: TextAreaProps, below?: ReactNode): Section<TextAreaProps> => ({
    title: `${title}:`,
    data: [textArea],
    renderItem: ({ item }) => (
      <>
        <TextArea {...args} {...item} />
        {below}
      </>
    ),
  })
  // Here the story holds the text and passes it as value, so setting the state to '' is enough to
  // clear the field, with no ref needed. The same state decides on the icon and on the line below.
  const searchArea: TextAreaProps = {
    leftIcon: 'magnify',
    leftIconOnPress: () => console.warn('Search button clicked'),
    placeholder: 'Search',
    rightIcon: search ? 'close-circle' : undefined,
    rightIconOnPress: () => setSearch(''),
    value: search,
    onChangeText: setSearch,
  }
  const noError = 'There is nothing actually wrong with this field. This is just an example :)'

  return (
    <AnimatedSectionList
      contentContainerStyle={applyStyle('px-4')}
      renderSectionHeader={({ section: { title } }) => <H3 style={applyStyle('py-2')}>{title}</H3>}
      sections={[
        section('Text Area', {}),
        section('Default value', { defaultValue: 'Default value' }),
        section('Read Only', { defaultValue: 'Default value', readOnly: true }),
        section('Placeholder', { placeholder: 'Placeholder text' }),
        section('Clear text', clearable),
        section('Search', searchArea, search && <Body>{`Search string: ${search}`}</Body>),
        section('Password', password),
        section('Errored', { defaultValue: 'Fix me!', hasError: true }, <FieldErrorText error={noError} />),
        section('Paragraph', PARAGRAPH),
        section('Paragraph with lots of lines', { ...PARAGRAPH, numberOfLines: 10 }),
      ]}
      stickySectionHeadersEnabled={false}
    />
  )
}
