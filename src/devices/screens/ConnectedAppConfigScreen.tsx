import { placeholderFor } from '@/navigation/PlaceholderScreen'

export const ConnectedAppConfigScreen = placeholderFor('ConnectedAppConfig')
