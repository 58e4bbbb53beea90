import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const TermsViewScreen = () => <PlaceholderScreen name="TermsView" />
