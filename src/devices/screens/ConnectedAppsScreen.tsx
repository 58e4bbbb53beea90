import { placeholderFor } from '@/navigation/PlaceholderScreen'

export const ConnectedAppsScreen = placeholderFor('ConnectedApps')
