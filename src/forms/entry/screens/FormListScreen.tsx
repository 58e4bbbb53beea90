import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const FormListScreen = () => <PlaceholderScreen name="FormList" />
