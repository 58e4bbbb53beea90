export {
  BottomSheetBackdrop,
  BottomSheetModal,
  BottomSheetView,
  TouchableOpacity as BottomSheetTouchable,
  useBottomSheetInternal,
} from '@gorhom/bottom-sheet'
export { BottomSheet, type BottomSheetProps } from './BottomSheet'
export { BottomSheetMenu, type MenuItem } from './BottomSheetMenu'
export { BottomSheetScrollView, SheetPartScrollView } from './BottomSheetScrollView'
export { BottomSheetModalProvider } from './BottomSheetModalProvider'
export { ModalHeader } from './ModalHeader'
export { TallSheet } from './TallSheet'
export { useComingKeyboard } from './useKeyboardRoom'
