import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const FormViewScreen = () => <PlaceholderScreen name="FormView" />
