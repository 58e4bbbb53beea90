import { PlaceholderScreen } from '@/navigation/PlaceholderScreen'

export const BluetoothScreen = () => <PlaceholderScreen name="Bluetooth" />
