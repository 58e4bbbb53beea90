import { Component, createContext, type PropsWithChildren, useContext } from 'react'

interface SheetProps extends PropsWithChildren {
  onChange?: (index: number) => void
  onDismiss?: () => void
}

const CloseSheet = createContext(() => {})

/** The sheet presenter without its animations, which tests can't run: a sheet opens and closes at once. */
class BottomSheetModal extends Component<SheetProps> {
  override state = { isOpen: false }

  present = () => {
    this.setState({ isOpen: true })
    this.props.onChange?.(0)
  }

  close = () => {
    if (!this.state.isOpen) return
    this.setState({ isOpen: false })
    this.props.onDismiss?.()
  }

  dismiss = this.close

  override render() {
    return this.state.isOpen && <CloseSheet value={this.close}>{this.props.children}</CloseSheet>
  }
}

module.exports = {
  ...jest.requireActual<object>('@gorhom/bottom-sheet/mock'),
  BottomSheetModal,
  useBottomSheet: () => ({ close: useContext(CloseSheet) }),
}
