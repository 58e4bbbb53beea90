export {
  BottomSheetBackdrop,
  BottomSheetModal,
  BottomSheetModalProvider,
  BottomSheetScrollView,
  BottomSheetView,
  TouchableOpacity as BottomSheetTouchable,
  useBottomSheetInternal,
} from '@gorhom/bottom-sheet'
export { BottomSheet } from './BottomSheet'
export { BottomSheetMenu, type MenuItem } from './BottomSheetMenu'
export { ModalHeader } from './ModalHeader'
