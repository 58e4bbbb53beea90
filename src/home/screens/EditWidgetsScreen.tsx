import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const EditWidgetsScreen = () => <PlaceholderScreen name="EditWidgets" />
