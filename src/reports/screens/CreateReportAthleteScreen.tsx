import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const CreateReportAthleteScreen = () => <PlaceholderScreen name="CreateReportAthlete" />
