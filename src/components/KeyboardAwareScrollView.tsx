import type { ComponentProps } from 'react'
import { KeyboardAwareScrollView as FollowingScrollView } from 'react-native-keyboard-controller'

/**
 * Keeps the input that somebody types in above the keyboard. When that goes, everything stays in its place: left to itself,
 * it would go back to where the keyboard came, however far somebody has scrolled since.
 */
export const KeyboardAwareScrollView = (props: ComponentProps<typeof FollowingScrollView>) => (
  <FollowingScrollView disableScrollOnKeyboardHide {...props} />
)
