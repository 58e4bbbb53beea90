import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const EditFavoriteEventsScreen = () => <PlaceholderScreen name="EditFavoriteEvents" />
