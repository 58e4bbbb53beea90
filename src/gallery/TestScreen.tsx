/*
 * Fills a scroll view with a title, a theme button and fourteen plain buttons. The caller's props
 * come after the indicator style, so they can replace it.
 */
import { Text, View, type ScrollViewProps } from 'react-native'
import Animated from 'react-native-reanimated'

import { Body, Button, H1 } from '@/components'
import { styled, useTheme } from '@/theme'

const TitleBlock = styled(View, 'bg-accent-800 items-center py-12')

const MagicThemeButton = () => {
  // `isDefaultTheme` decides what a press does: from the default theme it sets the two colours
  // below, from any other it goes back to the default.
  const { isDefaultTheme, setTheme, setDefaultTheme } = useTheme()
  return (
    <Button
      onPress={() => (isDefaultTheme ? setTheme({ background: '#400022', brand: '#FFBE00' }) : setDefaultTheme())}
    >
      <Text>Change Theme</Text>
    </Button>
  )
}

/** Something to scroll under a screen's header. */
export const TestScreen = (scrollView: ScrollViewProps) => (
  <Animated.ScrollView indicatorStyle="white" {...scrollView}>
    <TitleBlock>
      <H1>QPX Gallery</H1>
      <Body>Testing</Body>
      <Body>123</Body>
    </TitleBlock>
    <MagicThemeButton />
    {Array.from({ length: 14 }, (_, index) => (
      <Button key={index} onPress={() => {}}>
        <Text>Button {index + 1}</Text>
      </Button>
    ))}
  </Animated.ScrollView>
)
