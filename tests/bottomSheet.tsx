/*
 * Replaces the modal, its provider and two hooks of the bottom sheet library on top of the
 * library's own mock. Opening and closing flip one state flag, and the content is drawn through a
 * portal below a provider, or in place without one. What stands inside a sheet closes it through a
 * context.
 */
import { Portal, PortalProvider } from '@gorhom/portal'
import { Component, createContext, type PropsWithChildren, useContext } from 'react'
import { makeMutable } from 'react-native-reanimated'

interface SheetProps extends PropsWithChildren {
  onChange?: (index: number) => void
  onDismiss?: () => void
}

const CloseSheet = createContext(() => {})
const HasHost = createContext(false)

const KEYBOARD_STATUS = { HIDDEN: 2, SHOWN: 1 }
/** Open. */
const animatedIndex = makeMutable(0)
const internal = { animatedKeyboardState: makeMutable({ height: 0, status: 0 }) }

/** Sheets show beside the screens, and without a provider where they are written. */
const BottomSheetModalProvider = ({ children }: PropsWithChildren) => (
  <HasHost value>
    <PortalProvider>{children}</PortalProvider>
  </HasHost>
)

/** The sheet presenter without its animations, which tests can't run: a sheet opens and closes at once. */
class BottomSheetModal extends Component<SheetProps> {
  static override contextType = HasHost
  override state = { isOpen: false }

  present = () => {
    this.setState({ isOpen: true })
    this.props.onChange?.(0)
  }

  close = () => {
    // A sheet that isn't open has nothing to dismiss, so onDismiss isn't called for it.
    if (!this.state.isOpen) return
    this.setState({ isOpen: false })
    this.props.onDismiss?.()
  }

  /**
   * Fields are set in the order they are written, so this has to stay below close.
   */
  dismiss = this.close

  override render() {
    if (!this.state.isOpen) return null
    // The context goes into the portal with the children; put around the portal, it wouldn't reach
    // what is drawn at the host.
    const sheet = <CloseSheet value={this.close}>{this.props.children}</CloseSheet>
    return this.context ? <Portal>{sheet}</Portal> : sheet
  }
}

module.exports = {
  ...jest.requireActual<object>('@gorhom/bottom-sheet/mock'),
  KEYBOARD_STATUS,
  BottomSheetModal,
  BottomSheetModalProvider,
  useBottomSheetInternal: () => internal,
  useBottomSheet: () => ({ animatedIndex, close: useContext(CloseSheet) }),
}
