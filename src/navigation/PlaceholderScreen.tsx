import type { ComponentType } from 'react'
import { StyleSheet, Text, View } from 'react-native'

/** Stands in for a screen that is still to be built, so that every route can be opened. */
export const PlaceholderScreen = ({ name }: { name: string }) => (
  <View style={styles.frame}>
    <Text style={styles.text}>{name}</Text>
  </View>
)

const placeholders = new Set<unknown>()

/** The same as a screen that `isBuilt` knows, so that nothing offers it. Whoever builds the screen has only to replace it. */
export function placeholderFor(name: string) {
  const Screen = () => <PlaceholderScreen name={name} />
  placeholders.add(Screen)
  return Screen
}

export const isBuilt = (screen: ComponentType<never>) => !placeholders.has(screen)

const styles = StyleSheet.create({
  frame: { alignItems: 'center', backgroundColor: '#000000', flex: 1, justifyContent: 'center' },
  text: { color: '#ffffff', fontSize: 20 },
})
