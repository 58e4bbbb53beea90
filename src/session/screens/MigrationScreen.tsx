import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const MigrationScreen = () => <PlaceholderScreen name="Migration" />
