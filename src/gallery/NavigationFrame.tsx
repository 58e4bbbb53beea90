import { NavigationContainer } from '@react-navigation/native'
import { createNativeStackNavigator } from '@react-navigation/native-stack'
import type { ComponentType } from 'react'
import { View, type ViewProps } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

/** Makes up for the room that the gallery has already left at the top of the screen. */
const ScreenWrapper = (props: ViewProps) => {
  const { top } = useSafeAreaInsets()
  return <View style={{ flex: 1, marginTop: -top }} {...props} />
}

const Stack = createNativeStackNavigator()

/** For stories of whole screens, which ask where in the app they stand. */
export const NavigationFrame = (Story: ComponentType) => (
  <NavigationContainer>
    <Stack.Navigator screenOptions={{ headerShown: false }}>
      <Stack.Screen name="Story">
        {() => (
          <ScreenWrapper>
            <Story />
          </ScreenWrapper>
        )}
      </Stack.Screen>
    </Stack.Navigator>
  </NavigationContainer>
)
