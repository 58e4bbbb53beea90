import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const CreateReportFormScreen = () => <PlaceholderScreen name="CreateReportForm" />
