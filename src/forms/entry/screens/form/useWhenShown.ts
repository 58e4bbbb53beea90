import { useAppNavigation } from '@/navigation'

/** Takes a step now, or once nothing covers the screen any more: nobody is taken away from what they have opened since. */
export function useWhenShown() {
  const navigation = useAppNavigation()
  return (step: () => void) => {
    if (navigation.isFocused()) {
      step()
      return
    }
    const stop = navigation.addListener('focus', () => {
      stop()
      step()
    })
  }
}
