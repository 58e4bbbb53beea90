import { StyleSheet, Text, View } from 'react-native'

/** Stands in for a screen that is still to be built, so that every route can be opened. */
export const PlaceholderScreen = ({ name }: { name: string }) => (
  <View style={styles.frame}>
    <Text style={styles.text}>{name}</Text>
  </View>
)

export const placeholderFor = (name: string) => () => <PlaceholderScreen name={name} />

const styles = StyleSheet.create({
  frame: { alignItems: 'center', backgroundColor: '#000000', flex: 1, justifyContent: 'center' },
  text: { color: '#ffffff', fontSize: 20 },
})
