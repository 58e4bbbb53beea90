/*
 * Shows the bottom sheet with several kinds of content. The stories share one page, which owns the
 * ref to the sheet and presents it, either at the press of a button or by itself after mounting.
 * What a story passes beyond that goes on to the sheet unchanged.
 */
import { type ComponentProps, useEffect, useRef } from 'react'
import { Image, Text, View } from 'react-native'
import { useSafeAreaFrame } from 'react-native-safe-area-context'

import {
  Body,
  BottomSheet,
  BottomSheetMenu,
  type BottomSheetModal,
  Button,
  type MenuItem,
  SearchBar,
  TextArea,
} from '@/components'
import { dialogs } from '@/platform/dialogs'
import { useTheme } from '@/theme'

import { lorem } from '../lorem'

export default { title: 'Bottom Sheet', component: BottomSheet, args: {} }

const placeholder = lorem(663)

/**
 * The sheet props are spread after the ref, so a bottomSheetRef among them would replace the one
 * that the button and the effect use.
 */
const Page = ({ isOpen = false, children, ...sheet }: ComponentProps<typeof BottomSheet> & { isOpen?: boolean }) => {
  const { applyStyle } = useTheme()
  const ref = useRef<BottomSheetModal>(null)
  // The ref is filled only once the sheet has mounted, so opening by default has to wait for an
  // effect; during render it would still be null.
  useEffect(() => {
    if (isOpen) ref.current?.present()
  }, [isOpen])
  return (
    <View style={applyStyle('bg-accent-900 h-full')}>
      {!isOpen && <Button onPress={() => ref.current?.present()}>Open Bottom Sheet</Button>}
      <BottomSheet bottomSheetRef={ref} {...sheet}>
        {children}
      </BottomSheet>
    </View>
  )
}

/**
 * The items are built inside the component because the colour and text style of Delete come from
 * the current theme. Only Edit has a handler.
 */
const Menu = () => {
  const { applyStyle, getColor } = useTheme()
  const data: MenuItem[] = [
    { title: 'Edit', icon: 'pencil', onPress: () => dialogs.alert('hello') },
    { title: 'Save', icon: 'content-save' },
    {
      title: 'Delete',
      icon: 'trash-can',
      iconColor: getColor('text-danger-500'),
      textStyle: applyStyle('text-danger-500'),
    },
  ]
  return <BottomSheetMenu data={data} />
}

export const SimpleBottomSheet = () => {
  const { applyStyle } = useTheme()
  return (
    <Page subHeader={<TextArea style={applyStyle('mx-4 mb-4')} />} title="Simple Bottom Sheet">
      <Text style={applyStyle('text-grayscale-300')}>This is a quick example of how a bottom sheet works.</Text>
    </Page>
  )
}

export const BottomSheetWithMenu = () => (
  <Page title="Bottom Sheet with Menu">
    <Menu />
  </Page>
)

export const OpenBottomSheet = () => (
  <Page isOpen title="Open By Default">
    <Menu />
  </Page>
)

/**
 * The single snap point is the height of the safe area frame, so the sheet has just one height to
 * rest at. The logo is drawn only if the theme has one, and it needs a fixed size because React
 * Native does not take the size of a remote image from its address.
 */
export const LotsOfContent = () => {
  const { applyStyle, theme } = useTheme()
  const { height } = useSafeAreaFrame()
  return (
    <Page
      sheetContentStyle={applyStyle('p-4')}
      snapPoints={[height]}
      subHeader={<SearchBar handleClear={() => {}} handleSearch={() => {}} style={applyStyle('mb-4')} />}
      title="Bottom Sheet with Lots of Content"
      titleStyle={applyStyle('px-0')}
    >
      {theme.logo ? (
        <Image
          resizeMode="contain"
          source={{ uri: theme.logo }}
          style={[applyStyle('mb-4'), { height: 100, width: 100 }]}
        />
      ) : null}
      <Body style={applyStyle('pb-4')}>{placeholder}</Body>
      <Body style={applyStyle('pb-4')}>{placeholder}</Body>
      <Body style={applyStyle('pb-4')}>{placeholder}</Body>
    </Page>
  )
}

/**
 * The header variant is what this story is about; the long text below it gives the sheet something
 * to hold.
 */
export const AlternateHeader = () => {
  const { applyStyle } = useTheme()
  return (
    <Page headerVariant="alternate" title="Simple Bottom Sheet">
      <Body style={applyStyle('p-4')}>{placeholder}</Body>
    </Page>
  )
}
