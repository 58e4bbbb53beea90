import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const TermsListScreen = () => <PlaceholderScreen name="TermsList" />
