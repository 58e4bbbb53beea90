import { placeholderFor } from '@/navigation/PlaceholderScreen'

export const ConnectedAppAuthScreen = placeholderFor('ConnectedAppAuth')
